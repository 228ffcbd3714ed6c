import { isAt, OPENS, STARTS_NO_LINE } from "./mayBreakBetween.ts";

/** White space after which a line may end: all but no-break spaces. */
export const BLANK = String.raw`[^\S\u00A0\u2007\u202F\uFEFF]`;

/** White space without line breaks. */
const SPACE = String.raw`[^\S\r\n]`;

/** Marks that stand behind what they belong to, not before it as in ":D" or German »so«. */
const CLOSES = String.raw`(?:[!?:;](?![\p{L}\p{Nd}])|»(?![^\s\p{Pe}!?:;.,…]))`;

/** A number as prices have it, "9,-" too, and the signs that stand before or behind one. */
const NUMBER = String.raw`\p{N}[^\s\p{L}]*`;
const SIGN = String.raw`[\p{Sc}%‰٪°℃℉]`;

/** After white space between what belongs together: « Où ? », 50 €, $ 5. */
const INSIDE_GROUP = [
  String.raw`(?<=(?<!\S)«${SPACE}+)(?!$)`,
  String.raw`(?<=${SPACE})(?=${SPACE}*${CLOSES})`,
  String.raw`(?<=${NUMBER}${SPACE}+)(?=${SPACE}*${SIGN}(?!\p{N}))`,
  String.raw`(?<=(?<!${NUMBER}${SPACE}*)${SIGN}${SPACE}+)(?=${SPACE}*\p{N})`,
].join("|");

const AT_GROUP = new RegExp(INSIDE_GROUP, "uy");
const HAS_GROUP = new RegExp(`[!?:;«»]|${SIGN}`, "u");

/** Most texts have nothing of the kind. */
export function mayHaveGroups(text: string): boolean {
  return HAS_GROUP.test(text);
}

/** Whether a line ends there only where a word and its mark, or a number and its sign, don't fit into one. */
export function isInsideGroup(text: string, offset: number): boolean {
  return isAt(AT_GROUP, text, offset);
}

/** The places after white space that may end a line. A no-break space may inside of a group. */
const AFTER_BLANK = new RegExp(
  String.raw`(?<=\s)(?:(?<=${BLANK})(?!${BLANK})|(?=\S)(?:${INSIDE_GROUP}))`,
  "u",
);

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
