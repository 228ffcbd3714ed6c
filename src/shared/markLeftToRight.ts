/**
 * What runs from left to right in every language and yet holds signs that don't: "1320×2868",
 * "Ctrl+]", `iPhone 6.9"`, "01_Start.png".
 */
const ENTRIES =
  /(?:(?:Ctrl|Alt|Shift)\+)+(?:\w+|[^\s\w])|\d+(?:\s?×\s?\d+)+|(?<!")\bi(?:Phone|Pad)[\w .]*\d"|\d+_[\w.]*\w/g;

/** The text for a right-to-left interface, with marks that keep such entries from being turned. */
export function markLeftToRight(text: string): string {
  return text.replace(ENTRIES, "\u200e$&\u200e");
}
