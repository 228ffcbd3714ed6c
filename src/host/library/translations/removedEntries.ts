/**
 * What saves took out of a catalog along with the project's texts and languages. An undo brings it
 * back, with all that the page doesn't know of it: notes, states, plural forms, other languages.
 */
import { isJsonRecord, type JsonRecord } from "#domain/core/json.ts";
import { StringMap } from "#domain/core/StringMap.ts";
import { TranslationCatalog } from "#domain/localization/translations/TranslationCatalog.ts";
import { PageTranslations } from "./PageTranslations.ts";

const { translation } = TranslationCatalog;

/** By text key. */
export type RemovedEntries = Map<string, JsonRecord>;

/** The file's texts without what the page has deleted. Words that the page never had stay. */
export function withoutDeleted(
  file: TranslationCatalog,
  page: PageTranslations,
  before: PageTranslations,
  removed: RemovedEntries,
): StringMap<JsonRecord> {
  const strings = StringMap.empty<JsonRecord>();
  for (const [key, entry] of Object.entries(file.strings)) {
    const localizations = localizationsIn(entry);
    const deleted = Object.keys(localizations).filter(
      (code) => PageTranslations.has(before, key, code) && !PageTranslations.has(page, key, code),
    );
    const known = deleted.filter((code) => {
      const words = code === file.sourceLanguage ? "" : translation(file, key, code);
      return !words || words === translation(before.catalog, key, code);
    });
    const own = before.catalog.strings[key];
    if (own && !Object.hasOwn(page.catalog.strings, key)) {
      if (known.length < deleted.length) strings[key] = entry;
      else {
        // The page writes its own comment anew.
        const { comment, ...others } = entry;
        remove(removed, key, comment === own["comment"] ? others : entry, localizations);
      }
      continue;
    }
    const left = StringMap.copy(localizations);
    const gone = StringMap.empty<JsonRecord[string]>();
    for (const code of known) {
      gone[code] = localizations[code]!;
      delete left[code];
    }
    if (known.length > 0) remove(removed, key, {}, gone);
    strings[key] = known.length > 0 ? { ...entry, localizations: left } : entry;
  }
  return strings;
}

function remove(
  removed: RemovedEntries,
  key: string,
  entry: JsonRecord,
  localizations: JsonRecord,
): void {
  const earlier = removed.get(key);
  const all = [...Object.entries(localizationsIn(earlier)), ...Object.entries(localizations)];
  removed.set(key, { ...earlier, ...entry, localizations: StringMap.from(all) });
}

/** The file's entry of a text, with what was removed from it where the page has the same words again. */
export function withRemoved(
  entry: JsonRecord | undefined,
  removed: JsonRecord | undefined,
  page: PageTranslations,
  key: string,
): JsonRecord {
  if (!removed) return entry ?? {};
  const localizations = StringMap.copy(localizationsIn(entry));
  const catalog = { ...page.catalog, strings: { [key]: removed } };
  for (const [code, localization] of Object.entries(localizationsIn(removed))) {
    if (Object.hasOwn(localizations, code)) continue;
    const words = translation(catalog, key, code);
    const isBack = page.languages.includes(code)
      ? words === undefined || words === translation(page.catalog, key, code)
      : !entry;
    if (isBack) localizations[code] = localization;
  }
  return { ...(entry ?? removed), localizations };
}

function localizationsIn(entry: JsonRecord | undefined): JsonRecord {
  const localizations = entry?.["localizations"];
  return isJsonRecord(localizations) ? localizations : {};
}
