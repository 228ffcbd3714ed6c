import { matchesAccelerator } from "#shared/accelerators.ts";

/**
 * The browser around the page has commands and habits of its own: it prints, zooms, goes back,
 * shows its menu, opens dropped files. What the page leaves unhandled ends here.
 */
export function keepFromBrowser(isMac: boolean): void {
  atLast("keydown", (event) => {
    if (isBrowserCommand(event, isMac)) event.preventDefault();
  });
  atLast("contextmenu", (event) => {
    event.preventDefault();
  });
  atLast("wheel", (event) => {
    if (event.ctrlKey) event.preventDefault();
  });
  // Links pressed so would open a window of the browser, past what the page asks of the host.
  for (const type of ["click", "auxclick"] as const) {
    atLast(type, (event) => {
      const { button, ctrlKey, metaKey, shiftKey } = event as MouseEvent;
      const link = event.target instanceof Element && event.target.closest("a");
      if (!link || !(button === 1 || ctrlKey || metaKey || shiftKey)) return;
      event.preventDefault();
      window.open(link.href);
    });
  }
  for (const type of ["dragover", "drop"] as const) {
    atLast(type, (event) => {
      event.preventDefault();
      if (event.dataTransfer) event.dataTransfer.dropEffect = "none";
    });
  }
}

/**
 * Sees every event that no listener has handled, after all of them. A listener that stops an event
 * on its way ends that way, and so it is the last.
 */
function atLast<Type extends keyof WindowEventMap>(
  type: Type,
  react: (event: WindowEventMap[Type]) => void,
): void {
  const last = (event: WindowEventMap[Type]): void => {
    if (!event.defaultPrevented) react(event);
  };
  const first = (event: WindowEventMap[Type]): void => {
    // Taken off and put on again, it stands behind all that were added meanwhile.
    window.removeEventListener(type, last);
    window.addEventListener(type, last, { passive: false });
    event.stopPropagation = () => {
      last(event);
      Event.prototype.stopPropagation.call(event);
    };
  };
  window.addEventListener(type, first, { capture: true, passive: false });
}

// In a text field these keys edit, with Ctrl, and the second group also with Shift.
const EDITING_KEYS = new Set(["a", "c", "v", "x", "y", "z"]);
const SHIFTED_EDITING_KEYS = new Set(["v", "z"]);
const FORMAT_KEYS = new Set(["b", "i", "u"]);
const MOVING_KEYS = /^(Arrow.*|Home|End|Backspace|Delete|Insert)$/;

/**
 * Keys of macOS itself, which come by way of the browser: they hide this or the other applications,
 * minimize, close, change to full screen, show emoji, lock the screen and log out. Here the Command key
 * is told as Ctrl.
 */
const MAC_KEYS = [
  "Ctrl+H",
  "Ctrl+Alt+H",
  "Ctrl+M",
  "Ctrl+W",
  "Ctrl+Meta+F",
  "Ctrl+Meta+ ",
  "Ctrl+Meta+Q",
  "Ctrl+Shift+Q",
  "Ctrl+Alt+Shift+Q",
];

/** Whether the key would make the browser do something, other than to edit a field's text. */
function isBrowserCommand(event: KeyboardEvent, isMac: boolean): boolean {
  if (isMac && MAC_KEYS.some((keys) => matchesAccelerator(event, keys))) return false;
  const key = event.key.toLowerCase();
  // Asks for a context menu, which the page may have.
  if (key === "f10" && event.shiftKey) return false;
  if (/^(f\d+|browser.*|launch.*)$/.test(key)) return true;
  const hasCommand = event.ctrlKey || (event.metaKey && !isMac);
  const isTyped = event.key.length === 1 && event.getModifierState("AltGraph");
  if (isTyped || (!hasCommand && (isMac || !event.altKey))) return false;
  if ((key === "c" || key === "v") && !event.shiftKey) return false;
  const field = event.composedPath()[0];
  const isEditable = field instanceof HTMLElement && field.isContentEditable;
  if (!isEditable && !(field instanceof HTMLInputElement || field instanceof HTMLTextAreaElement)) {
    return true;
  }
  return !(
    (hasCommand && MOVING_KEYS.test(event.key)) ||
    (event.shiftKey ? SHIFTED_EDITING_KEYS : EDITING_KEYS).has(key) ||
    (isEditable && FORMAT_KEYS.has(key))
  );
}
