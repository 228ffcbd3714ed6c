import type { KeyboardEvent } from "react";

/** Whether the key types something to read, or begins to: with an accent, or in a window of its own. */
export function isLetterKey(event: KeyboardEvent): boolean {
  const { key, altKey, ctrlKey, metaKey } = event;
  const isCommand = (altKey || ctrlKey || metaKey) && !event.getModifierState("AltGraph");
  return !isCommand && key !== " " && (key.length === 1 || key === "Dead" || key === "Process");
}
