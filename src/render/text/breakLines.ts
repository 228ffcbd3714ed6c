/** Greedy line breaking over one paragraph, for plain and rich text alike. */
import { clamp } from "#domain/core/numbers.ts";
import { betweenParts, mayBreakBetween } from "./mayBreakBetween.ts";
import { isInsideGroup, mayHaveGroups, splitWords } from "./splitWords.ts";

export const PARAGRAPH_BREAK = /\r\n|[\r\n\u2028\u2029]/;

/** The same whatever language the interface speaks. */
const GRAPHEMES = new Intl.Segmenter("en", { granularity: "grapheme" });

/** A line as offsets into its paragraph, without the white space that ends it. */
export interface LineRange {
  readonly start: number;
  readonly end: number;
  readonly width: number;
}

/** The width of the characters between two offsets of the paragraph. */
export type MeasureRange = (start: number, end: number) => number;

/** A line and where the one after it begins. */
interface BrokenLine extends LineRange {
  readonly next: number;
}

/**
 * Breaks between words, and between graphemes where a word alone is wider than the line: where its
 * script allows, if any such place fits. A run of blanks stays at the end of its line, and an empty
 * paragraph is one empty line.
 */
export function breakLines(text: string, maxWidth: number, measure: MeasureRange): LineRange[] {
  if (text === "") return [{ start: 0, end: 0, width: 0 }];

  const farthestLine = lineSearch(text, maxWidth, measure);
  const wordBreaks = breaksBetweenWords(text, maxWidth, measure);
  let graphemeBreaks: readonly number[] | undefined;
  let allowedBreaks: readonly number[] = [];
  let partBreaks: readonly number[] = [];

  const lines: LineRange[] = [];
  let start = 0;
  while (start < text.length) {
    let line = farthestLine(start, wordBreaks);
    if (!line || line.end === start) {
      if (!graphemeBreaks) {
        graphemeBreaks = offsetsAfter(Array.from(GRAPHEMES.segment(text), (part) => part.segment));
        allowedBreaks = graphemeBreaks.filter((offset) => mayBreakBetween(text, offset));
        partBreaks = betweenParts(text, allowedBreaks);
      }
      line =
        farthestLine(start, partBreaks) ??
        farthestLine(start, allowedBreaks) ??
        farthestLine(start, graphemeBreaks) ??
        oneGrapheme(start, graphemeBreaks);
    }
    lines.push(line);
    start = line.next;
  }
  return lines;

  function oneGrapheme(from: number, breaks: readonly number[]): BrokenLine {
    const next = breaks[lastAtMost(breaks, from) + 1]!;
    return { start: from, end: next, width: measure(from, next), next };
  }
}

/** What belongs together is one word where a line holds it. */
function breaksBetweenWords(text: string, maxWidth: number, measure: MeasureRange): number[] {
  const offsets = offsetsAfter(splitWords(text));
  if (!mayHaveGroups(text)) return offsets;
  const breaks: number[] = [];
  let start = 0;
  let inside: number[] = [];
  for (const offset of offsets) {
    if (isInsideGroup(text, offset)) {
      inside.push(offset);
      continue;
    }
    const end = start + text.slice(start, offset).trimEnd().length;
    if (inside.length > 0 && measure(start, end) > maxWidth) breaks.push(...inside);
    breaks.push(offset);
    start = offset;
    inside = [];
  }
  return breaks;
}

/** How many characters a line is thought to hold, before anything is known of the widths. */
const FIRST_TRY = 60;

/** So many lines' worth of a longer stretch is measured first: hardly ever does it fit into one. */
const FEW_LINES = 3;

/**
 * Finds the longest line that fits from an offset to one of the breaks. Measuring is what costs, so
 * each try is placed by the average width of a character, which usually finds the break in two.
 */
function lineSearch(text: string, maxWidth: number, measure: MeasureRange) {
  let averageWidth = 0;

  return (start: number, breaks: readonly number[]): BrokenLine | undefined => {
    let fitting = lastAtMost(breaks, start);
    let tooFar = breaks.length;
    let target = start + lineLength();
    let line: BrokenLine | undefined;
    while (tooFar - fitting > 1) {
      const tried = clamp(lastAtMost(breaks, target), fitting + 1, tooFar - 1);
      const next = breaks[tried]!;
      const end = start + text.slice(start, next).trimEnd().length;
      let measuredEnd = Math.min(end, start + Math.ceil(FEW_LINES * lineLength()) + 1);
      let width = widthBetween(start, measuredEnd);
      if (measuredEnd < end && width <= maxWidth) {
        measuredEnd = end;
        width = widthBetween(start, end);
      }
      if (width <= maxWidth) {
        fitting = tried;
        line = { start, end, width, next };
      } else {
        tooFar = tried;
      }
      target = measuredEnd + (maxWidth - width) / averageWidth;
    }
    return line;
  };

  function lineLength(): number {
    return averageWidth > 0 ? maxWidth / averageWidth : FIRST_TRY;
  }

  function widthBetween(start: number, end: number): number {
    const width = end > start ? measure(start, end) : 0;
    if (width > 0) averageWidth = width / (end - start);
    return width;
  }
}

function offsetsAfter(parts: readonly string[]): number[] {
  let offset = 0;
  return parts.map((part) => (offset += part.length));
}

/** The index of the last of the ascending offsets that is at most `limit`, or -1. */
function lastAtMost(offsets: readonly number[], limit: number): number {
  let low = -1;
  let high = offsets.length;
  while (high - low > 1) {
    const middle = (low + high) >> 1;
    if (offsets[middle]! <= limit) low = middle;
    else high = middle;
  }
  return low;
}
