import { KEY_SIGNS } from "#shared/commands.ts";

/**
 * The application writes its shortcuts as Ctrl and a Latin letter. So on macOS the Command key is
 * told as Ctrl, and Ctrl as Meta; a click with Ctrl, which opens menus there, as one of the right button.
 * On a keyboard that types another script, a key pressed with Ctrl goes by the Latin letter of its place.
 */
export function nameShortcutKeys(isMac: boolean): void {
  const first = { capture: true };
  if (isMac) {
    for (const type of ["keydown", "pointerdown", "mousedown", "click", "dblclick"] as const) {
      window.addEventListener(type, swapCommandKeys, first);
    }
  }
  window.addEventListener(
    "keydown",
    (event) => {
      if (event.ctrlKey && !event.getModifierState("AltGraph"))
        tell(event, { key: latinKey(event) });
    },
    first,
  );
}

function swapCommandKeys(event: KeyboardEvent | MouseEvent): void {
  if ("button" in event && event.button === 0 && event.ctrlKey) tell(event, { button: 2 });
  tell(event, { ctrlKey: event.metaKey, metaKey: event.ctrlKey });
}

function tell(event: Event, facts: Partial<KeyboardEvent & MouseEvent>): void {
  for (const [name, value] of Object.entries(facts)) Object.defineProperty(event, name, { value });
}

export function latinKey({ key, code, altKey }: KeyboardEvent): string {
  // With Option, some letters are accents that wait for the next one.
  const isAccent = altKey && key === "Dead";
  if (!isAccent && (key.length !== 1 || key <= "~")) return key;
  return KEY_SIGNS[code] ?? /^(?:Key|Digit)(.)$/.exec(code)?.[1]?.toLowerCase() ?? key;
}
