/** The visual order of lines that hold right-to-left text. */
import bidiFactory from "bidi-js";
import type { BidiCharTypeName } from "bidi-js";
import { isRightToLeft } from "#domain/text/textLanguage.ts";

/** A paragraph of a text, shared by its lines: how a line runs depends on what stands around it. */
export interface Paragraph {
  readonly text: string;
}

/** A stretch of a line that runs in one direction, by offsets into its paragraph. */
export interface DirectedStretch {
  readonly start: number;
  readonly end: number;
  readonly direction: "ltr" | "rtl";
}

/** Hebrew, Arabic and their neighbours, and the marks that turn a text's direction. */
const RIGHT_TO_LEFT =
  /[\u0590-\u08FF\u200F\u202B\u202E\u2067\uFB1D-\uFDFF\uFE70-\uFEFC\u{10800}-\u{10FFF}\u{1E800}-\u{1EFFF}]/u;

const RIGHT_TO_LEFT_LETTER = new RegExp(String.raw`(?=\p{L})${RIGHT_TO_LEFT.source}`, "u");

/**
 * Whether a paragraph runs from right to left whatever it begins with, such as the app's Latin name. A
 * name or a number alone doesn't, not even in Arabic.
 */
export function runsFromRight(paragraph: string, language: string | undefined): boolean {
  return isRightToLeft(language) && RIGHT_TO_LEFT_LETTER.test(paragraph);
}

const bidi = bidiFactory();
const levelsByParagraph = new WeakMap<Paragraph, Uint8Array | "leftToRight">();

function embeddingLevels(
  paragraph: Paragraph,
  language: string | undefined,
): Uint8Array | "leftToRight" {
  let levels = levelsByParagraph.get(paragraph);
  if (!levels) {
    const { text } = paragraph;
    const direction = runsFromRight(text, language) ? "rtl" : "auto";
    levels = RIGHT_TO_LEFT.test(text)
      ? bidi.getEmbeddingLevels(withoutPairs(text), direction).levels
      : "leftToRight";
    levelsByParagraph.set(paragraph, levels);
  }
  return levels;
}

/**
 * The algorithm reads one UTF-16 unit at a time and would take half an emoji for a Latin letter:
 * each pair becomes two single characters of its own kind.
 */
function withoutPairs(text: string): string {
  return text.replace(/[\u{10000}-\u{10FFFF}]/gu, (pair) =>
    (STAND_INS[bidi.getBidiCharTypeName(pair)] ?? "\u2605").repeat(2),
  );
}

const STAND_INS: Partial<Record<BidiCharTypeName, string>> = {
  L: "a",
  R: "\u05D0",
  AL: "\u0627",
  EN: "0",
};

/**
 * The stretches of the line between two offsets, from the leftmost to the rightmost. The first strong
 * letter of the paragraph gives its direction, where its language doesn't.
 */
export function visualStretches(
  paragraph: Paragraph,
  lineStart: number,
  lineEnd: number,
  language?: string,
): readonly DirectedStretch[] {
  const levels = embeddingLevels(paragraph, language);
  if (levels === "leftToRight") return [{ start: lineStart, end: lineEnd, direction: "ltr" }];

  const stretches: { start: number; end: number; level: number }[] = [];
  for (let i = lineStart; i < lineEnd; i++) {
    const last = stretches.at(-1);
    if (last?.level === levels[i]) last!.end = i + 1;
    else stretches.push({ start: i, end: i + 1, level: levels[i]! });
  }
  reverseByLevel(stretches);
  return stretches.map(({ start, end, level }) => ({
    start,
    end,
    direction: level % 2 === 1 ? "rtl" : "ltr",
  }));
}

/** Turns round every sequence at a level or deeper, from the deepest level up to the first. */
function reverseByLevel(stretches: { readonly level: number }[]): void {
  const deepest = Math.max(0, ...stretches.map(({ level }) => level));
  for (let level = deepest; level >= 1; level--) {
    let from = 0;
    while (from < stretches.length) {
      let to = from;
      while (to < stretches.length && stretches[to]!.level >= level) to++;
      stretches.splice(from, to - from, ...stretches.slice(from, to).reverse());
      from = to + 1;
    }
  }
}
