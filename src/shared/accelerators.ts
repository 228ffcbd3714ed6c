/**
 * Key combinations as menus write them: "Ctrl+Shift+Z". On macOS the Command key stands for Ctrl, and
 * the Control key for Meta.
 */

const MAC_SIGNS: Readonly<Record<string, string>> = {
  Ctrl: "⌘",
  Meta: "⌃",
  Shift: "⇧",
  Alt: "⌥",
  Delete: "⌫",
  Escape: "⎋",
};

/** What a keyboard event tells of the key. */
export interface KeyPress {
  readonly key: string;
  /** The key's place, whatever it types. */
  readonly code: string;
  readonly ctrlKey: boolean;
  readonly shiftKey: boolean;
  readonly altKey: boolean;
  readonly metaKey: boolean;
}

export function shownAccelerator(accelerator: string, isMac: boolean): string {
  const { modifiers, key } = parts(accelerator);
  const keys = [...modifiers, key];
  return isMac
    ? keys.map((name) => MAC_SIGNS[name] ?? name).join("")
    : keys.map((name) => (name === "Escape" ? "Esc" : name)).join("+");
}

/** Whether just these keys are pressed. With a `code`, the last one goes by its place. */
export function matchesAccelerator(press: KeyPress, accelerator: string, code?: string): boolean {
  const { modifiers, key } = parts(accelerator);
  return (
    (code ? press.code === code : press.key.toLowerCase() === key.toLowerCase()) &&
    press.ctrlKey === modifiers.includes("Ctrl") &&
    press.metaKey === modifiers.includes("Meta") &&
    press.shiftKey === modifiers.includes("Shift") &&
    press.altKey === modifiers.includes("Alt")
  );
}

function parts(accelerator: string): { modifiers: readonly string[]; key: string } {
  // The key may itself be "+".
  const end = accelerator.lastIndexOf("+", accelerator.length - 2);
  return {
    modifiers: end < 0 ? [] : accelerator.slice(0, end).split("+"),
    key: accelerator.slice(end + 1),
  };
}
