import type { TextRange } from "#domain/text/RichTextRun.ts";
import type { TypedChange } from "./typedChange.ts";

/** What a key is about to do to a text, given the selection; none where only the page knows. */
export function typedEdit(
  { inputType, data }: InputEvent,
  text: string,
  selected: TextRange,
): TypedChange | undefined {
  if (inputType === "insertText" && data !== null) return { replaced: selected, inserted: data };
  const replaced = deletedRange(inputType, text, selected);
  return replaced && { replaced, inserted: "" };
}

function deletedRange(inputType: string, text: string, selected: TextRange): TextRange | undefined {
  if (!inputType.startsWith("delete") || inputType === "deleteByDrag") return undefined;
  const { start, end } = selected;
  if (start < end) return selected;
  if (inputType === "deleteContentBackward") {
    return { start: start - endOfLetter(text.slice(0, start)).length, end };
  }
  if (inputType === "deleteContentForward") {
    const [letter] = LETTERS.segment(text.slice(end));
    return { start, end: end + (letter?.segment.length ?? 0) };
  }
  return undefined;
}

const LETTERS = new Intl.Segmenter("en");

/** Emoji and their like, which go whole. */
const WHOLE = /[\p{Extended_Pictographic}\p{Regional_Indicator}\p{Variation_Selector}\u20E3\r]/u;

/** What Backspace takes from the last letter: first the accents and vowel signs, one by one. */
function endOfLetter(text: string): string {
  const letter = LETTERS.segment(text).containing(text.length - 1)?.segment ?? "";
  return WHOLE.test(letter) ? letter : (Array.from(letter).at(-1) ?? "");
}
