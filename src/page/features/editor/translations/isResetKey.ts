import type { KeyboardEvent } from "react";
import { isPressed } from "#page/lib/commandKeys.ts";
import { isTextEntry } from "#page/ui/keyboardOwnership.ts";

/**
 * Whether the key takes back the translation with the focus. Tab passes by its "Reset": whoever fills
 * in one text after another would press that by accident.
 */
export function isResetKey(event: KeyboardEvent): boolean {
  return isPressed(event, "delete") && !isTextEntry(event.target);
}
