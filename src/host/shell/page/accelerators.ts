/** Key combinations as menus write them: "Ctrl+Shift+Z". */

const MAC_SIGNS: Readonly<Record<string, string>> = {
  Ctrl: "⌘",
  Shift: "⇧",
  Alt: "⌥",
  Delete: "⌫",
  Escape: "⎋",
};

/**
 * On a Mac "Ctrl+Shift+Z" becomes "⌘⇧Z", and keys without a sign stay as written.
 */
export function shownAccelerator(accelerator: string, isMac: boolean): string {
  const keys = accelerator.split("+");
  return isMac
    ? keys.map((key) => MAC_SIGNS[key] ?? key).join("")
    : keys.map((key) => (key === "Escape" ? "Esc" : key)).join("+");
}

/**
 * Modifiers have to match exactly: "Ctrl+Z" refuses Ctrl+Shift+Z. A press with Meta held matches
 * nothing, and the letter's case doesn't count.
 */
export function matchesAccelerator(event: KeyboardEvent, accelerator: string): boolean {
  const keys = accelerator.split("+");
  const key = keys.pop() ?? "";
  return (
    event.key.toLowerCase() === key.toLowerCase() &&
    event.ctrlKey === keys.includes("Ctrl") &&
    !event.metaKey &&
    event.shiftKey === keys.includes("Shift") &&
    event.altKey === keys.includes("Alt")
  );
}
