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

/** Something of the file, and of what the page knew of it. */
interface BothSides<Part> {
  readonly file: Part;
  readonly known: Part;
}

/** What saves took out of a file along with the page's texts and languages. */
export class RemovedTranslations {
  /** By text key. */
  readonly entries = new Map<string, BothSides<JsonRecord>>();
  /** By language code: the catalogs that still had it. */
  readonly languages = new Map<string, BothSides<TranslationCatalog>>();
}

/**
 * The file with the page's changes. All else stays as other programs left it: translations that the
 * page hasn't seen yet, plural forms, states, notes, and what is of no text or language here. Where
 * both changed one text, the page's stands: it is what the user sees. What goes along with a deleted
 * text or language is kept as removed, from where an undo brings it back.
 */
export function withPage(
  file: TranslationCatalog,
  page: PageTranslations,
  known: PageTranslations,
  removed: RemovedTranslations,
): TranslationCatalog {
  const had = broughtBack(file, page, known, removed);
  for (const code of known.languages) {
    if (!page.languages.includes(code)) removed.languages.set(code, { file, known: known.catalog });
  }
  const strings = StringMap.empty<JsonRecord>();
  for (const [key, entry] of Object.entries(had.file.strings)) {
    const ofPage = had.known.strings[key];
    if (!ofPage) strings[key] = entry;
    else if (!Object.hasOwn(page.catalog.strings, key)) {
      removed.entries.set(key, { file: entry, known: ofPage });
    }
  }
  for (const [key, entry] of Object.entries(page.catalog.strings)) {
    const { comment, ...others } = had.file.strings[key] ?? {};
    const isNote = comment !== undefined && comment !== had.known.strings[key]?.["comment"];
    const localizations = localizationsWithPage(had.file, page.catalog, had.known, key);
    strings[key] = { ...others, ...entry, ...(isNote && { comment }), localizations };
  }
  return { ...file, sourceLanguage: page.catalog.sourceLanguage, strings };
}

/** Both catalogs with what was removed from them, of the texts and languages that the page has again. */
function broughtBack(
  file: TranslationCatalog,
  page: PageTranslations,
  known: PageTranslations,
  removed: RemovedTranslations,
): BothSides<TranslationCatalog> {
  const entries = [...removed.entries].filter(
    ([key]) =>
      Object.hasOwn(page.catalog.strings, key) &&
      !Object.hasOwn(known.catalog.strings, key) &&
      !Object.hasOwn(file.strings, key),
  );
  const languages = [...removed.languages].filter(
    ([code]) => page.languages.includes(code) && !known.languages.includes(code),
  );
  const whole = (catalog: TranslationCatalog, side: keyof BothSides<never>): TranslationCatalog =>
    languages.reduce(
      (fuller, [code, had]) => withLanguage(fuller, code, had[side]),
      withEntries(
        catalog,
        entries.map(([key, had]) => [key, had[side]]),
      ),
    );
  return { file: whole(file, "file"), known: whole(known.catalog, "known") };
}

function withEntries(
  catalog: TranslationCatalog,
  entries: readonly (readonly [string, JsonRecord])[],
): TranslationCatalog {
  const strings = StringMap.from([...Object.entries(catalog.strings), ...entries]);
  return { ...catalog, strings };
}

/** The catalog with another one's translations into the language, where it has none itself. */
function withLanguage(
  catalog: TranslationCatalog,
  code: string,
  other: TranslationCatalog,
): TranslationCatalog {
  const entries = Object.entries(catalog.strings).map(([key, entry]) => {
    const had = localizationsOf(other, key)[code];
    const localizations = localizationsOf(catalog, key);
    const isMissing = had !== undefined && !Object.hasOwn(localizations, code);
    return [
      key,
      isMissing ? { ...entry, localizations: StringMap.with(localizations, code, had) } : entry,
    ] as const;
  });
  return withEntries(catalog, entries);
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
