/** Key combinations as menus write them: "Ctrl+Shift+Z". */

const MAC_SIGNS: Readonly<Record<string, string>> = {
  Ctrl: "⌘",
  Shift: "⇧",
  Alt: "⌥",
  Delete: "⌫",
  Escape: "⎋",
};

/** On macOS the Command key takes the place of Ctrl. */
export function shownAccelerator(accelerator: string, isMac: boolean): string {
  const keys = accelerator.split("+");
  return isMac
    ? keys.map((key) => MAC_SIGNS[key] ?? key).join("")
    : keys.map((key) => (key === "Escape" ? "Esc" : key)).join("+");
}

/**
 * The match is exact: "Ctrl+Z" doesn't answer to Ctrl+Shift+Z, because Shift is held but not
 * named.
 */
export function matchesAccelerator(
  event: KeyboardEvent,
  accelerator: string,
  isMac: boolean,
): boolean {
  const keys = accelerator.split("+");
  // Taking the key off leaves the modifiers: "Ctrl+Shift+Z" gives "Z" and keeps Ctrl and Shift.
  const key = keys.pop() ?? "";
  const command = keys.includes("Ctrl");
  // Case is ignored because Shift turns "z" into "Z". On macOS a held Ctrl rules the match out.
  return (
    event.key.toLowerCase() === key.toLowerCase() &&
    (isMac ? event.metaKey : event.ctrlKey) === command &&
    !(isMac ? event.ctrlKey : event.metaKey) &&
    event.shiftKey === keys.includes("Shift") &&
    event.altKey === keys.includes("Alt")
  );
}
