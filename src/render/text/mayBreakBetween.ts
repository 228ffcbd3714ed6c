/** Opening brackets and quotes: no line ends with them. */
export const OPENS = String.raw`[\p{Ps}\p{Pi}]`;

/** Closing brackets and quotes, stops, repeat and voicing marks: no line begins with them. */
export const STARTS_NO_LINE = String.raw`[\p{Pe}\p{Pf}、。，．,.・·：:；;？?！!‼⁇⁈⁉､｡･々〻ヽヾゝゞ゛゜ﾞﾟ〜ๆฯໆຯៗ។៕၊။]`;

const OPENING = new RegExp(OPENS, "u");
const NO_LINE_START = new RegExp(STARTS_NO_LINE, "u");

/** Whether a word that is too wide for its line may be broken there. */
export function mayBreakBetween(text: string, offset: number): boolean {
  return !NO_LINE_START.test(text.slice(offset, offset + 1)) && !OPENING.test(text[offset - 1]!);
}

/** Words of these scripts stand together without blanks: only a dictionary tells them apart. */
const JOINED_WORDS = /[\p{Script=Thai}\p{Script=Lao}\p{Script=Khmer}\p{Script=Myanmar}]{2}/u;

const WORDS = new Intl.Segmenter("en", { granularity: "word" });

/** The offsets that part no word of Thai, Lao, Khmer or Burmese. */
export function withoutPartedWords(text: string, offsets: readonly number[]): readonly number[] {
  if (!JOINED_WORDS.test(text)) return offsets;
  const wordStarts = new Set(Array.from(WORDS.segment(text), ({ index }) => index));
  return offsets.filter(
    (offset) => wordStarts.has(offset) || !JOINED_WORDS.test(text.slice(offset - 1, offset + 1)),
  );
}
