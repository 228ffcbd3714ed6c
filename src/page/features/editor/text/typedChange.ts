import type { TextRange } from "#domain/text/RichTextRun.ts";

/** What an input replaced: the range of the earlier text, and what stands there now. */
export interface TypedChange {
  readonly replaced: TextRange;
  readonly inserted: string;
}

/** Finds what was typed between two states of a text, given the caret after it. */
export function typedChange(previous: string, next: string, caret: number): TypedChange {
  const suffix = sharedEnd(previous, next, next.length - caret);
  const prefix = sharedStart(previous, next, Math.min(previous.length - suffix, caret));
  return {
    replaced: { start: prefix, end: previous.length - suffix },
    inserted: next.slice(prefix, next.length - suffix),
  };
}

function sharedEnd(previous: string, next: string, limit: number): number {
  let count = 0;
  while (
    count < limit &&
    count < previous.length &&
    previous.at(-1 - count) === next.at(-1 - count)
  )
    count += 1;
  return count;
}

/** Never half an emoji: its other half may differ, and a run can't end in one. */
function sharedStart(previous: string, next: string, limit: number): number {
  let count = 0;
  while (count < limit && previous[count] === next[count]) count += 1;
  const isHalf = /[\uD800-\uDBFF]/.test(next[count - 1] ?? "");
  return isHalf ? count - 1 : count;
}
