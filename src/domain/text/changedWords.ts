import type { TextRange } from "./RichTextRun.ts";

interface WordChange {
  /** What is gone from the old text. */
  readonly range: TextRange;
  /** What the new one has in its place. */
  readonly words: string;
}

const WORDS = /(?<=\s)/;

/** What makes one text of another, in whole words. Where they part, the nearest word of both joins them. */
export function changedWords(before: string, after: string): readonly WordChange[] {
  const old = before.split(WORDS);
  const current = after.split(WORDS);
  const changes: WordChange[] = [];
  let [from, to, start] = [0, 0, 0];
  while (from < old.length || to < current.length) {
    const { gone, come } = wordsUntilAlike(old, from, current, to);
    const end = start + old.slice(from, from + gone).join("").length;
    const words = current.slice(to, to + come).join("");
    // The blank behind a word stays where another takes its place.
    const blank = start < end && /\s$/.test(words) && words.at(-1) === before[end - 1] ? 1 : 0;
    if (gone + come > 0) {
      const range = { start, end: end - blank };
      changes.push({ range, words: words.slice(0, words.length - blank) });
    }
    start = end + (old[from + gone]?.length ?? 0);
    from += gone + 1;
    to += come + 1;
  }
  return changes;
}

/** How many words each text has from there on before both go on with the same one, or end. */
function wordsUntilAlike(
  old: readonly string[],
  from: number,
  current: readonly string[],
  to: number,
): { readonly gone: number; readonly come: number } {
  const [left, right] = [old.length - from, current.length - to];
  for (let both = 0; both < left + right - 1; both += 1) {
    for (let gone = Math.max(0, both - right + 1); gone <= Math.min(both, left - 1); gone += 1) {
      const come = both - gone;
      if (old[from + gone] === current[to + come]) return { gone, come };
    }
  }
  return { gone: left, come: right };
}
