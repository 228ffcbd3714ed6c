/**
 * What runs from left to right in every language and yet holds signs that don't: "1320×2868",
 * "Ctrl+]", `iPhone 6.9"`, "01_Start.png".
 */
const ENTRIES =
  /(?:(?:Ctrl|Alt|Shift)\+)+(?:\w+|[^\s\w])|\d+(?:\s?×\s?\d+)+|(?<!")\bi(?:Phone|Pad)[\w .]*\d"|\d+_[\w.]*\w/g;

/** An English sentence, which has a digit or a sign at one of its ends. */
const ENGLISH = /^(?=.*[a-z])(?:[^a-z].*|.*[^a-z\d])$/is;
const RIGHT_TO_LEFT = /[\p{Script=Arabic}\p{Script=Hebrew}]/u;

/**
 * The text for a right-to-left interface, with marks that keep such entries from being turned, and the
 * ends of a text that has stayed English.
 */
export function markLeftToRight(text: string): string {
  const marked = text.replace(ENTRIES, "\u200e$&\u200e");
  const isEnglish = ENGLISH.test(text) && !RIGHT_TO_LEFT.test(text);
  return isEnglish ? `\u200e${marked}\u200e` : marked;
}
