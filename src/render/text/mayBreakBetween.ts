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
const JOINED = String.raw`[\p{Script=Thai}\p{Script=Lao}\p{Script=Khmer}\p{Script=Myanmar}]`;
const BETWEEN_JOINED = new RegExp(`(?<=${JOINED})(?=${JOINED})`, "uy");

/** After a dash or slash, "Fitness-|Tracker", and beside such letters, but not before a dash. */
const BETWEEN_PARTS = new RegExp(
  String.raw`(?<=[\p{L}\p{N}][\p{Pd}/])(?=[\p{L}\p{N}])|(?<=${JOINED})(?![\s\p{Pd}/])|(?=${JOINED})`,
  "uy",
);

const WORDS = new Intl.Segmenter("en", { granularity: "word" });

/** Those of the offsets where a word too wide for its line ends one best: between its parts. */
export function betweenParts(text: string, offsets: readonly number[]): readonly number[] {
  let wordStarts: ReadonlySet<number> | undefined;
  return offsets.filter((offset) => {
    if (!isAt(BETWEEN_PARTS, text, offset)) return false;
    if (!isAt(BETWEEN_JOINED, text, offset)) return true;
    wordStarts ??= new Set(Array.from(WORDS.segment(text), ({ index }) => index));
    return wordStarts.has(offset);
  });
}

/** Whether the sticky pattern matches there. */
export function isAt(pattern: RegExp, text: string, offset: number): boolean {
  pattern.lastIndex = offset;
  return pattern.test(text);
}
