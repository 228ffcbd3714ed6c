/** Keys beside the letters and digits that shortcuts name. */
const SIGNS: Readonly<Record<string, string>> = { Comma: ",", Equal: "=", Minus: "-" };

/**
 * Shortcuts are written in Latin letters. On a keyboard that types another script, a key pressed
 * with Ctrl goes by the Latin letter of its place, as it does on macOS.
 */
export function nameShortcutKeys(): void {
  window.addEventListener(
    "keydown",
    (event) => {
      if (!event.ctrlKey || event.getModifierState("AltGraph")) return;
      const key = latinKey(event);
      if (key !== event.key) Object.defineProperty(event, "key", { value: key });
    },
    { capture: true },
  );
}

export function latinKey({ key, code }: KeyboardEvent): string {
  if (key.length !== 1 || key <= "~") return key;
  return SIGNS[code] ?? /^(?:Key|Digit)(.)$/.exec(code)?.[1]?.toLowerCase() ?? key;
}
