/**
 * A catalog in two hands: the page's, and those of other programs. `known` is what the page last had:
 * it tells who changed a text.
 */
import type { JsonRecord } from "#domain/core/json.ts";
import { StringMap } from "#domain/core/StringMap.ts";
import { TranslationCatalog } from "#domain/localization/translations/TranslationCatalog.ts";

const { localizations: localizationsOf, translation } = TranslationCatalog;

/** The project's texts and languages. What the file has in others, the page never sees. */
export interface PageTranslations {
  readonly catalog: TranslationCatalog;
  readonly languages: readonly string[];
}

/** What the page knows once it has taken in the file: what isn't plain text there changes nothing. */
export function seenByPage(
  file: TranslationCatalog,
  { catalog, languages }: PageTranslations,
): TranslationCatalog {
  const strings = Object.entries(catalog.strings).map(([key, entry]) => {
    const seen = Object.entries(localizationsOf(file, key)).filter(
      ([code]) => languages.includes(code) && translation(file, key, code) !== undefined,
    );
    const known = Object.entries(localizationsOf(catalog, key));
    return [key, { ...entry, localizations: StringMap.from([...known, ...seen]) }] as const;
  });
  return { ...file, strings: StringMap.from(strings) };
}

/**
 * The translations that differ from the known ones, and all that aren't plain text: the page tells
 * the user of those. Undefined when there are none.
 */
export function changedTranslations(
  file: TranslationCatalog,
  { catalog, languages }: PageTranslations,
): TranslationCatalog | undefined {
  const strings = Object.keys(catalog.strings).flatMap((key) => {
    const changed = Object.entries(localizationsOf(file, key)).filter(([code]) => {
      if (code === file.sourceLanguage || !languages.includes(code)) return false;
      const words = translation(file, key, code);
      return words === undefined || words !== translation(catalog, key, code);
    });
    return changed.length > 0 ? [[key, { localizations: StringMap.from(changed) }] as const] : [];
  });
  return strings.length > 0 ? { ...file, strings: StringMap.from(strings) } : undefined;
}

/** What saves took out of a file along with its texts, and what the page knew of it. */
export type RemovedEntries = Map<string, { readonly file: JsonRecord; readonly known: JsonRecord }>;

/**
 * The file with the page's changes. All else stays as other programs left it: translations that the
 * page hasn't seen yet, plural forms, states, notes, and what is of no text or language here. Where
 * both changed one text, the page's stands: it is what the user sees. The entries of deleted texts go
 * to the removed ones, from which an undo brings them back.
 */
export function withPage(
  file: TranslationCatalog,
  page: TranslationCatalog,
  known: TranslationCatalog,
  removed: RemovedEntries,
): TranslationCatalog {
  const isBack = (key: string): boolean =>
    Object.hasOwn(page.strings, key) &&
    !Object.hasOwn(known.strings, key) &&
    !Object.hasOwn(file.strings, key);
  const back = [...removed].filter(([key]) => isBack(key));
  const stored = withEntries(
    file,
    back.map(([key, entry]) => [key, entry.file]),
  );
  const before = withEntries(
    known,
    back.map(([key, entry]) => [key, entry.known]),
  );
  const strings = StringMap.empty<JsonRecord>();
  for (const [key, entry] of Object.entries(stored.strings)) {
    const ofPage = before.strings[key];
    if (!ofPage) strings[key] = entry;
    else if (!Object.hasOwn(page.strings, key)) removed.set(key, { file: entry, known: ofPage });
  }
  for (const [key, entry] of Object.entries(page.strings)) {
    const { comment, ...others } = stored.strings[key] ?? {};
    const isNote = comment !== undefined && comment !== before.strings[key]?.["comment"];
    const localizations = localizationsWithPage(stored, page, before, key);
    strings[key] = { ...others, ...entry, ...(isNote && { comment }), localizations };
  }
  return { ...file, sourceLanguage: page.sourceLanguage, strings };
}

function withEntries(
  catalog: TranslationCatalog,
  entries: readonly (readonly [string, JsonRecord])[],
): TranslationCatalog {
  const strings = StringMap.from([...Object.entries(catalog.strings), ...entries]);
  return { ...catalog, strings };
}

function localizationsWithPage(
  file: TranslationCatalog,
  page: TranslationCatalog,
  known: TranslationCatalog,
  key: string,
): JsonRecord {
  const localizations = StringMap.copy(localizationsOf(file, key));
  const own = localizationsOf(page, key);
  for (const code of new Set([...Object.keys(localizations), ...Object.keys(own)])) {
    const words = translation(file, key, code);
    const ownWords = translation(page, key, code);
    if (words === undefined || words === ownWords) continue;
    const isChanged = translation(known, key, code) !== ownWords;
    // What another program wrote stays, but never over the base text.
    if (!isChanged && Object.hasOwn(localizations, code) && code !== page.sourceLanguage) continue;
    if (Object.hasOwn(own, code)) localizations[code] = own[code]!;
    else delete localizations[code];
  }
  return localizations;
}
