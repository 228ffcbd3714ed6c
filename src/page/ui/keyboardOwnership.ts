/** Whether a key press belongs to a control or to the canvas. */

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

/** True when the text field runs the command itself. Undo and redo are the project's for its values. */
export function isForText(field: EventTarget | null, command: string | undefined): boolean {
  if (!isTextEntry(field)) return false;
  const isHistory = command === "undo" || command === "redo";
  const showsValue = field instanceof HTMLElement && "showsValue" in field.dataset;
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
