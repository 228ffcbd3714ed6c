import type { JsonRecord } from "#domain/core/json.ts";
import { StringMap } from "#domain/core/StringMap.ts";
import { type CatalogMemory, COMMENT } from "./CatalogMemory.ts";
import { cellOf, type PageTranslations } from "./PageTranslations.ts";
import { TranslationCatalog } from "./TranslationCatalog.ts";

const { localizations: localizationsOf, translation, unit } = TranslationCatalog;

/**
 * What went out of a catalog along with the project's texts and languages, by text. An undo brings it back,
 * with all that the page doesn't know of it: notes, states, plural forms, other languages.
 */
export type RemovedEntries = Map<string, JsonRecord>;

/** What the page has for a catalog. */
export interface PageTexts {
  readonly page: PageTranslations;
  /** As it was when page and file last met. */
  readonly memory: CatalogMemory;
  /** The cells in which the user types: what the file has there stays. */
  readonly open: ReadonlySet<string>;
}

/**
 * The file with the page's texts. All else stays as other programs left it. Undefined where it has words
 * for a text that the page had no chance to merge, as that has just been added or brought back.
 */
export function writeTexts(
  file: TranslationCatalog,
  texts: PageTexts,
  removed: RemovedEntries,
): TranslationCatalog | undefined {
  const { page, memory, open } = texts;
  const { catalog, languages } = page;
  const base = catalog.sourceLanguage;
  const strings = withoutRemoved(file, texts, removed);

  for (const [key, own] of Object.entries(catalog.strings)) {
    const { comment, ...entry } = strings[key] ?? removed.get(key) ?? {};
    const present = { ...file, strings: { [key]: entry } };
    const earlier = { ...file, strings: { [key]: removed.get(key) ?? {} } };
    const localizations = open.has(cellOf(key, base))
      ? StringMap.copy(localizationsOf(present, key))
      : TranslationCatalog.withBaseText(present, key, translation(catalog, key, base)!);
    for (const code of languages) {
      const cell = cellOf(key, code);
      if (open.has(cell)) continue;
      const ours = translation(catalog, key, code)!;
      if (Object.hasOwn(localizations, code)) {
        const theirs = translation(present, key, code);
        if (theirs === undefined || theirs === ours) continue;
        const isRead = code !== base && code !== file.sourceLanguage;
        const isNews = theirs !== "" && Object.hasOwn(strings, key) && !memory.cells.has(cell);
        if (isRead && isNews) return undefined;
      } else {
        const back = localizationsOf(earlier, key)[code];
        const words = translation(earlier, key, code);
        if (back !== undefined && (words === undefined || words === ours)) {
          localizations[code] = back;
          continue;
        }
      }
      if (ours === "") delete localizations[code];
      else localizations[code] = unit(ours);
    }
    const isNote = comment !== undefined && comment !== memory.cells.get(cellOf(key, COMMENT))?.met;
    strings[key] = { ...entry, ...own, ...(isNote && { comment }), localizations };
  }
  return { ...file, sourceLanguage: base, strings };
}

/** The file's entries without what the page has removed. Words that it never had stay. */
function withoutRemoved(
  file: TranslationCatalog,
  { page, memory, open }: PageTexts,
  removed: RemovedEntries,
): Record<string, JsonRecord> {
  const strings = StringMap.copy(file.strings);
  const typed = new Set([...open].map((cell) => cell.slice(0, cell.lastIndexOf("/"))));
  for (const [key, entry] of Object.entries(file.strings)) {
    const ownComment = memory.cells.get(cellOf(key, COMMENT));
    if (!ownComment || typed.has(key)) continue;
    const isNews = (code: string): boolean => {
      const words = code === file.sourceLanguage ? "" : translation(file, key, code);
      return Boolean(words) && words !== (memory.cells.get(cellOf(key, code))?.met ?? words);
    };
    const all = Object.entries(localizationsOf(file, key));
    const isThere = Object.hasOwn(page.catalog.strings, key);
    const isDeleted = !isThere && !all.some(([code]) => isNews(code));
    const isGone = (code: string): boolean =>
      isDeleted ||
      (isThere &&
        !page.languages.includes(code) &&
        memory.cells.has(cellOf(key, code)) &&
        !isNews(code));
    const gone = all.filter(([code]) => isGone(code));
    if (!isDeleted && gone.length === 0) continue;

    const earlier = localizationsOf({ ...file, strings: { [key]: removed.get(key) ?? {} } }, key);
    const localizations = StringMap.from([...Object.entries(earlier), ...gone]);
    const { comment, ...others } = entry;
    // The page writes its own comment anew.
    const rest = comment === ownComment.met ? others : entry;
    removed.set(key, { ...rest, localizations });
    const left = StringMap.from(all.filter(([code]) => !isGone(code)));
    if (isDeleted) delete strings[key];
    else strings[key] = { ...entry, localizations: left };
  }
  return strings;
}
