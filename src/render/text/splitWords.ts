import { OPENS, STARTS_NO_LINE } from "./mayBreakBetween.ts";

/** White space after which a line may end: all but no-break spaces. */
export const BLANK = String.raw`[^\S\u00A0\u2007\u202F\uFEFF]`;
const AFTER_BLANK = new RegExp(`(?<=${BLANK})`);

/** White space without line breaks. */
const SPACE = String.raw`[^\S\r\n]`;

/** Marks that stand behind what they belong to, not before it as in ":D" or German »so«. */
const CLOSES = String.raw`(?:[!?:;](?![\p{L}\p{Nd}])|»(?![^\s\p{Pe}!?:;.,…]))`;

/** Where French has a blank between a word and its mark: « Où ? ». */
const BESIDE_MARK = new RegExp(
  String.raw`(?<=(?<!\S)«${SPACE}+)(?!$)|(?<=${SPACE})(?=${SPACE}*${CLOSES})`,
  "gu",
);

const NONE: ReadonlySet<number> = new Set();

/** The places after white space that end a line only where a word and its mark don't fit into one. */
export function placesBesideMarks(text: string): ReadonlySet<number> {
  if (!/[!?:;«»]/.test(text)) return NONE;
  return new Set(Array.from(text.matchAll(BESIDE_MARK), ({ index }) => index));
}

/** The characters of Chinese and Japanese, and the punctuation that is as wide. */
const IDEOGRAPH = String.raw`[\p{Script=Han}\p{Script=Hiragana}\p{Script=Katakana}\p{Script=Bopomofo}\u3001-\u303F・ー\uFF01-\uFF65]`;

/** The places beside an ideograph, except between what belongs together: 「簡, ¥百, 百%. */
const BETWEEN_IDEOGRAPHS = new RegExp(
  [
    String.raw`(?:(?<=${IDEOGRAPH})(?=\S)|(?<=\S)(?=${IDEOGRAPH}))`,
    String.raw`(?<!${OPENS}|[\p{Sc}"'#@+])`,
    String.raw`(?!${STARTS_NO_LINE}|[\p{M}"'/%‰°℃…‥–-])`,
  ].join(""),
  "u",
);

const HAS_IDEOGRAPH = new RegExp(IDEOGRAPH, "u");
const HANGUL = /\p{Script=Hangul}/gu;
const HAN = /\p{Script=Han}/gu;
const NEVER_IN_KOREAN = /[\p{Script=Hiragana}\p{Script=Katakana}、。，]/u;

/**
 * Parts a text into what a line keeps whole: words with the blank behind them, and the single
 * characters of Chinese and Japanese, which have no blanks. Korean has, also around its ideographs.
 */
export function splitWords(text: string): readonly string[] {
  const words = text.split(AFTER_BLANK);
  if (!HAS_IDEOGRAPH.test(text) || isKorean(text)) return words;
  return words.flatMap((word) => word.split(BETWEEN_IDEOGRAPHS));
}

/** A Chinese text may name something in Korean, and has far more ideographs then. */
function isKorean(text: string): boolean {
  const count = (letters: RegExp) => text.match(letters)?.length ?? 0;
  const hangul = count(HANGUL);
  return hangul > 0 && count(HAN) <= 2 * hangul && !NEVER_IN_KOREAN.test(text);
}
