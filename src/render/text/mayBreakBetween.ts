/**
 * Whether a word without blanks, as Japanese and Chinese sentences are, may end a line between two of
 * its characters: no line begins with what closes or lengthens the one before, or ends with what opens.
 */
export function mayBreakBetween(text: string, offset: number): boolean {
  return !STARTS_NO_LINE.test(text.slice(offset, offset + 1)) && !OPENING.test(text[offset - 1]!);
}

const OPENING = /[\p{Ps}\p{Pi}]/u;

/** Closing brackets and quotes, stops, repeat and voicing marks, long vowels, small kana. */
const STARTS_NO_LINE = new RegExp(
  [
    "[\\p{Pe}\\p{Pf}",
    "、。，．,.・·：:；;？?！!‼⁇⁈⁉､｡･",
    "々〻ヽヾゝゞ゛゜ﾞﾟ",
    "ーｰ〜～",
    "ぁぃぅぇぉっゃゅょゎゕゖァィゥェォッャュョヮヵヶㇰ-ㇿｧ-ｯ]",
  ].join(""),
  "u",
);
