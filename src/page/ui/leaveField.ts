import { isTextEntry } from "./keyboardOwnership.ts";

/** The mark of a text field whose owner hears of every letter at once. */
export const TELLS_EACH_LETTER = { "data-tells-each-letter": "" } as const;

/**
 * Leaving a field commits what was typed into it: for what must not lose it. All else keeps the focus,
 * such as the fields of a dialog that stays open.
 */
export function leaveField(): void {
  const { activeElement: field } = document;
  if (!(field instanceof HTMLElement) || !isTextEntry(field)) return;
  if (!("tellsEachLetter" in field.dataset)) field.blur();
}
