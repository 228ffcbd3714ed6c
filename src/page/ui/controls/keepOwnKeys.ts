import type { KeyboardEvent } from "react";

const OWN_KEYS = new Set([
  "ArrowLeft",
  "ArrowRight",
  "ArrowUp",
  "ArrowDown",
  "Home",
  "End",
  "PageUp",
  "PageDown",
]);

/**
 * Stops the keys that a control uses itself on their way to the window, where the editor's shortcuts
 * listen: moving a slider with the arrows must not nudge the selected shape as well.
 */
export function keepOwnKeys(event: KeyboardEvent): void {
  if (OWN_KEYS.has(event.key)) event.stopPropagation();
}
