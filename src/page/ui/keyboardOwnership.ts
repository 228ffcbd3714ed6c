/** Whether a key press belongs to a control or to the canvas. */
import { takesPastes } from "./pastedFiles.ts";

const INPUTS_WITHOUT_TEXT = new Set([
  "button",
  "checkbox",
  "color",
  "file",
  "image",
  "radio",
  "range",
  "reset",
  "submit",
]);

/** True when the target is a text field, which then receives every key. */
export function isTextEntry(target: EventTarget | null): boolean {
  if (!(target instanceof Element)) return false;
  if (target instanceof HTMLInputElement) return !INPUTS_WITHOUT_TEXT.has(target.type);
  return (
    target instanceof HTMLTextAreaElement ||
    (target instanceof HTMLElement && target.isContentEditable)
  );
}

/** The mark of a text field while it shows a value of the project, and nothing that is being typed. */
export const SHOWS_VALUE = { "data-shows-value": "" } as const;

/**
 * True when the command is for what has the focus: a text, or what takes pasted pictures. Undo and redo
 * are the project's in a field that shows a value of it.
 */
export function isForFocused(focused: EventTarget | null, command: string | undefined): boolean {
  if (!isTextEntry(focused)) return command === "paste" && takesPastes(focused);
  const isHistory = command === "undo" || command === "redo";
  const showsValue = focused instanceof HTMLElement && "showsValue" in focused.dataset;
  return !(isHistory && showsValue) || modalOpen();
}

/**
 * True while a dialog, a menu, a pop-up list or a step of the tour owns the keyboard. Each carries
 * the mark `data-takes-keys`, and `data-open` while it is open; popovers don't.
 */
export function modalOpen(): boolean {
  return document.querySelector("[data-takes-keys][data-open]") !== null;
}

/** True while a panel is open, which Escape closes before anything else. */
export function panelOpen(): boolean {
  return document.querySelector("[data-panel][data-open]") !== null;
}
