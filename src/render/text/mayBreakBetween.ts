/**
 * Whether a text without blanks, as Japanese and Chinese sentences are, may end a line between two of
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
    "ぁぃぅぇぉっゃゅょゎゕゖァィゥェォッャュョヮヵヶㇰ-ㇿｧ-ｯ",
    "ๆฯໆຯៗ។៕၊။]",
  ].join(""),
  "u",
);

/** Words of these scripts stand together without blanks: only a dictionary tells them apart. */
const JOINED_WORDS = /[\p{Script=Thai}\p{Script=Lao}\p{Script=Khmer}\p{Script=Myanmar}]{2}/u;

const WORDS = new Intl.Segmenter("en", { granularity: "word" });

/** Those of the offsets that part no word of Thai, Lao, Khmer or Burmese. */
export function withoutPartedWords(text: string, offsets: readonly number[]): readonly number[] {
  if (!JOINED_WORDS.test(text)) return offsets;
  const wordStarts = new Set(Array.from(WORDS.segment(text), ({ index }) => index));
  return offsets.filter(
    (offset) => wordStarts.has(offset) || !JOINED_WORDS.test(text.slice(offset - 1, offset + 1)),
  );
}
