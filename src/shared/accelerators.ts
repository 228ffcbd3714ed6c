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

/** What stands on the keys of other systems, and where that isn't English, by language. */
const KEY_NAMES: Readonly<Record<string, Readonly<Record<string, string>>>> = {
  en: { Escape: "Esc", Delete: "Del" },
  ca: { Shift: "Maj", Delete: "Supr" },
  de: { Ctrl: "Strg", Shift: "Umschalt", Delete: "Entf" },
  es: { Shift: "Mayús", Delete: "Supr" },
  fr: { Shift: "Maj", Escape: "Échap", Delete: "Suppr" },
  it: { Shift: "Maiusc", Delete: "Canc" },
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

/** The keys as the keyboards of a language name them: "Strg+Entf". */
export function shownAccelerator(accelerator: string, language: string, isMac = false): string {
  const { modifiers, key } = parts(accelerator);
  const names = isMac ? MAC_SIGNS : { ...KEY_NAMES.en, ...KEY_NAMES[language] };
  return [...modifiers, key].map((name) => names[name] ?? name).join(isMac ? "" : "+");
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
