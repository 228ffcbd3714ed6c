/**
 * How a project's translations changed from save to save. Who writes the catalog may have read it long
 * before: what changed since tells which of the copy's words are only old.
 */
import { TranslationCatalog } from "#domain/localization/translations/TranslationCatalog.ts";
import { cellOf } from "./PageTranslations.ts";

/** New words for a text in one language. */
export interface Replacement {
  readonly key: string;
  readonly code: string;
  /** Absent where the file had none. */
  readonly was?: string;
  /** Empty once the translation is gone. */
  readonly is: string;
  readonly by: "user" | "other program";
  /** Counts the saves. */
  readonly save: number;
}

/** The oldest first. */
export type TranslationHistory = readonly Replacement[];

/** Some 3 MB, in projects that are worked on for days. */
const KEPT = 20_000;

export function continued(
  history: TranslationHistory,
  changes: readonly Replacement[],
): TranslationHistory {
  return changes.length > 0 ? [...history, ...changes].slice(-KEPT) : history;
}

/**
 * What the writer of a copy knew of the words that stand in place of the copy's:
 * - "known": the copy's words are meant to replace them.
 * - "unknown": the copy may have been read before they were written.
 * - "outdated": the same, and the copy's own words are only what stood there before.
 */
export type Awareness = "known" | "unknown" | "outdated";

export function readCopy(copy: TranslationCatalog, history: TranslationHistory) {
  const texts = new Map<string, Replacement[]>();
  /** The last save that the copy shows. */
  let lastRead = 0;
  for (const change of history) {
    const { key, code, is, by, save } = change;
    const earlier = texts.get(cellOf(key, code)) ?? [];
    // A translation that is gone looks like one that never was, and other programs may have had their
    // own words long before they were saved here.
    const isNew = by === "user" && is !== "" && !had(earlier, is);
    if (isNew && TranslationCatalog.translation(copy, key, code) === is) lastRead = save;
    texts.set(cellOf(key, code), [...earlier, change]);
  }

  return {
    lastWords: (key: string, code: string): string | undefined =>
      texts.get(cellOf(key, code))?.at(-1)?.is,
    awareness(key: string, code: string, words: string, present: string): Awareness {
      const changes = texts.get(cellOf(key, code)) ?? [];
      const last = changes.at(-1);
      if (last?.is !== present || last.save <= lastRead) return "known";
      const isOld = had(changes, words);
      // Other programs replace their own words, and may take them back.
      if (last.by === "other program") return isOld ? "unknown" : "known";
      return isOld ? "outdated" : "unknown";
    },
  };
}

const had = (changes: readonly Replacement[], words: string): boolean =>
  changes.some(({ was, is }) => was === words || is === words);
