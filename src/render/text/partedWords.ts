import type { Paragraph } from "./bidi.ts";
import { BLANK, isInsideGroup } from "./splitWords.ts";

interface Line {
  readonly paragraph: Paragraph;
  /** Where the line begins in its paragraph. */
  readonly start: number;
}

/** How many words are parted in the middle, or from a mark or sign, where a line ends. */
export function partedWords(lines: readonly Line[]): number {
  let count = 0;
  let countedFrom: Line | undefined;
  for (const [index, line] of lines.entries()) {
    const { paragraph, start } = line;
    const length = start - (lines[index - 1]?.start ?? 0);
    const around = paragraph.text.slice(start - length, start + length);
    if (start === 0) continue;
    if (!isInWord(around, length) && !isInsideGroup(paragraph.text, start)) continue;
    const isCounted =
      countedFrom?.paragraph === paragraph &&
      !BLANKS.test(paragraph.text.slice(countedFrom.start, start));
    if (!isCounted) count++;
    countedFrom = line;
  }
  return count;
}

function isInWord(text: string, offset: number): boolean {
  if (!PARTED.test(text.slice(offset - 1))) return false;
  const word = text.slice(0, offset).split(BLANKS).at(-1)! + text.slice(offset).split(BLANKS)[0]!;
  return !JOINED.test(word);
}

const BLANKS = new RegExp(BLANK);

/**
 * A letter or digit cut off from its neighbour, as in "4.|9" and "100|%", be that a no-break space. A line may
 * end with a dash or slash.
 */
const PARTED = new RegExp(
  String.raw`^(?:[\p{L}\p{M}\p{N}](?!${BLANK}).|(?!${BLANK}|[\p{Pd}/]).[\p{L}\p{M}\p{N}])`,
  "su",
);

/** Scripts that put no blanks between words: lines end inside of what stands between two blanks. */
const JOINED =
  /[\p{sc=Han}\p{sc=Hiragana}\p{sc=Katakana}\p{sc=Thai}\p{sc=Lao}\p{sc=Khmer}\p{sc=Myanmar}\p{sc=Tibetan}]/u;
