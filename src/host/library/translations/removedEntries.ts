/**
 * What saves took out of a catalog along with the project's texts and languages. An undo brings it
 * back, with all that the page doesn't know of it: notes, states, plural forms, other languages.
 */
import { isJsonRecord, type JsonRecord, type JsonValue } from "#domain/core/json.ts";
import { StringMap } from "#domain/core/StringMap.ts";
import { TranslationCatalog } from "#domain/localization/translations/TranslationCatalog.ts";
import { cellOf, PageTranslations } from "./PageTranslations.ts";

const { translation } = TranslationCatalog;

export interface RemovedEntries {
  /** The texts by key, with the languages that the page never had. */
  readonly texts: ReadonlyMap<string, JsonRecord>;
  /** The others' localizations, by `cellOf`. */
  readonly cells: ReadonlyMap<string, JsonValue>;
}

export const nothingRemoved: RemovedEntries = { texts: new Map(), cells: new Map() };

/** The file's texts without what the page has deleted. Words that the page never had stay. */
export function withoutDeleted(
  file: TranslationCatalog,
  page: PageTranslations,
  before: PageTranslations,
  earlier: RemovedEntries,
): { readonly strings: Record<string, JsonRecord>; readonly removed: RemovedEntries } {
  const strings = StringMap.empty<JsonRecord>();
  const texts = new Map(earlier.texts);
  const cells = new Map(earlier.cells);
  for (const [key, entry] of Object.entries(file.strings)) {
    const left = StringMap.copy(localizationsIn(entry));
    const deleted = Object.keys(left).filter(
      (code) => PageTranslations.has(before, key, code) && !PageTranslations.has(page, key, code),
    );
    const known = deleted.filter((code) => {
      const words = code === file.sourceLanguage ? "" : translation(file, key, code);
      return !words || words === translation(before.catalog, key, code);
    });
    const own = before.catalog.strings[key];
    const isTextGone = own !== undefined && !Object.hasOwn(page.catalog.strings, key);
    const stays = isTextGone ? known.length < deleted.length : known.length === 0;
    if (stays) {
      strings[key] = entry;
      continue;
    }
    for (const code of known) {
      cells.set(cellOf(key, code), left[code]!);
      delete left[code];
    }
    // The page writes its own comment anew.
    const { comment, ...others } = entry;
    const rest = isTextGone && comment === own["comment"] ? others : entry;
    if (isTextGone) texts.set(key, { ...rest, localizations: left });
    else strings[key] = { ...rest, localizations: left };
  }
  return { strings, removed: { texts, cells } };
}

/** The file's entry of a text, with what was removed from it where the page has the same words again. */
export function withRemoved(
  entry: JsonRecord | undefined,
  { texts, cells }: RemovedEntries,
  page: PageTranslations,
  key: string,
): JsonRecord {
  const back = entry ?? texts.get(key) ?? {};
  const localizations = StringMap.copy(localizationsIn(back));
  for (const code of page.languages) {
    const removed = cells.get(cellOf(key, code));
    if (removed === undefined || Object.hasOwn(localizations, code)) continue;
    localizations[code] = removed;
    const words = translation(
      { ...page.catalog, strings: { [key]: { localizations } } },
      key,
      code,
    );
    const isBack = words === undefined || words === translation(page.catalog, key, code);
    if (!isBack) delete localizations[code];
  }
  return { ...back, localizations };
}

function localizationsIn(entry: JsonRecord | undefined): JsonRecord {
  const localizations = entry?.["localizations"];
  return isJsonRecord(localizations) ? localizations : {};
}
