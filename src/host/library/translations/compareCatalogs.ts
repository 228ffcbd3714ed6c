/**
 * A catalog in two hands: the page's, and those of other programs, which write it whole and may have
 * read it long before.
 */
import type { JsonRecord, JsonValue } from "#domain/core/json.ts";
import { StringMap } from "#domain/core/StringMap.ts";
import { LocaleCodeMatcher } from "#domain/localization/codes/LocaleCodeMatcher.ts";
import { TranslationCatalog } from "#domain/localization/translations/TranslationCatalog.ts";
import { newWords } from "#domain/localization/translations/withNews.ts";
import { PageTranslations } from "./PageTranslations.ts";
import { type RemovedEntries, withoutDeleted, withRemoved } from "./removedEntries.ts";
import { readCopy, type Replacement, type TranslationHistory } from "./TranslationHistory.ts";

const { localizations: localizationsOf, translation, unit } = TranslationCatalog;

/** Words that others replaced, perhaps without having seen them. */
export interface GivenWay {
  readonly key: string;
  readonly code: string;
  readonly words: string;
}

export interface Comparison {
  /** The file with the page's changes. All else stays as other programs left it. */
  readonly file: TranslationCatalog;
  /** What the page is yet to take in, and what it can't, of which it tells the user. */
  readonly news: TranslationCatalog;
  readonly changes: readonly Replacement[];
  readonly givenWay: readonly GivenWay[];
  readonly removed: RemovedEntries;
}

/**
 * Compares the file with the page's translations, and these with what they were when both had the
 * same. Where both changed a text, the page's words stand as the later ones.
 */
export function compare(
  file: TranslationCatalog,
  page: PageTranslations,
  before: PageTranslations,
  history: TranslationHistory,
  earlier: RemovedEntries,
): Comparison {
  const base = page.catalog.sourceLanguage;
  const copy = readCopy(file, history);
  const save = (history.at(-1)?.save ?? 0) + 1;
  const changes: Replacement[] = [];
  const givenWay: GivenWay[] = [];
  /** Words that stood in the page before, and that perhaps somebody means to bring back. */
  const outdated: GivenWay[] = [];

  /** Whether the file keeps its words for a text, which are news when the page has others. */
  function keeps(key: string, code: string, theirs: string | undefined): boolean {
    const ours = translation(page.catalog, key, code)!;
    const had = PageTranslations.has(before, key, code)
      ? translation(before.catalog, key, code)
      : undefined;
    // Most texts are the same everywhere.
    if (theirs === ours && ours === had) return true;

    const replace = (by: Replacement["by"], was: string | undefined): void => {
      changes.push({ key, code, ...(was !== undefined && { was }), is: ours, by, save });
    };
    const giveWay = (words: string | undefined): void => {
      if (words) givenWay.push({ key, code, words });
    };
    const isBack = had === undefined && (ours === "" || ours === copy.lastWords(key, code));
    // Another base language leaves the old one's words where there were none: no match for others.
    const isFilled = had === "" && ours === translation(page.catalog, key, base);
    if (ours !== had && !isBack && !(isFilled && theirs !== undefined)) {
      if (theirs === ours) {
        replace("other program", had || undefined);
        if (had && copy.awareness(key, code, ours, had) === "unknown") giveWay(had);
        return true;
      }
      replace("user", theirs ?? (had || undefined));
      if (theirs !== had) giveWay(theirs);
      return false;
    }

    if (theirs === ours) return true;
    if (theirs === undefined) return false;
    // A language that was just added has no words that could stand against those in the file.
    const isNew = had === undefined && ours === "";
    const isOutdated = !isNew && copy.awareness(key, code, theirs, ours) === "outdated";
    const isBaseText = code === file.sourceLanguage || code === base;
    // Nobody means to set a base text there: an old one only shows when the file was read.
    if (isBaseText && !isOutdated) giveWay(theirs);
    if (!isBaseText && isOutdated && theirs) outdated.push({ key, code, words: theirs });
    return !isBaseText && !isOutdated;
  }

  const { strings, removed } = withoutDeleted(file, page, before, earlier);
  const news = StringMap.empty<JsonRecord>();
  const codes = new Set(
    Object.keys(strings).flatMap((key) => Object.keys(localizationsOf(file, key))),
  );
  const otherCodes = [...codes].filter((code) =>
    LocaleCodeMatcher.otherSpelling(code, page.languages),
  );
  for (const [key, own] of Object.entries(page.catalog.strings)) {
    const entry = withRemoved(strings[key], removed, page, key);
    const catalog = { ...file, strings: { [key]: entry } };
    const localizations = StringMap.copy(localizationsOf(catalog, key));
    const unseen = StringMap.empty<JsonValue>();
    for (const code of page.languages) {
      const isThere = Object.hasOwn(localizations, code);
      const theirs = isThere ? translation(catalog, key, code) : undefined;
      const ours = translation(page.catalog, key, code)!;
      if (isThere && theirs === undefined) unseen[code] = localizations[code]!;
      else if (keeps(key, code, theirs)) {
        if (theirs !== ours) unseen[code] = newWords(theirs!, ours);
      } else if (ours) localizations[code] = unit(ours);
      else delete localizations[code];
    }
    for (const code of otherCodes) {
      if (Object.hasOwn(localizations, code)) unseen[code] = localizations[code]!;
    }
    if (Object.keys(unseen).length > 0) news[key] = { localizations: unseen };
    const { comment } = entry;
    const isNote = comment !== undefined && comment !== before.catalog.strings[key]?.["comment"];
    strings[key] = { ...entry, ...own, ...(isNote && { comment }), localizations };
  }
  return {
    file: { ...file, sourceLanguage: base, strings },
    news: { ...page.catalog, strings: news },
    changes,
    // Several show that the whole copy is old: the user knows what he has replaced since.
    givenWay: outdated.length === 1 ? [...givenWay, ...outdated] : givenWay,
    removed,
  };
}
