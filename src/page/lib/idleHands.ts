import { heldPress } from "./heldPress.ts";

/** Long enough to look for a word, and so short that nobody waits for it. */
const PAUSE_MS = 1500;
const LOOK_MS = 50;

let typedAt = -Infinity;
/** The field in which an input method is at work: its letters come only at the end. */
let composing: Node | undefined;

const options = { capture: true, passive: true };
window.addEventListener("input", noteTyping, options);
// Of letters that the text editor sets itself, nothing else is heard.
window.addEventListener("beforeinput", noteTyping, options);
window.addEventListener("compositionstart", ({ target }) => (composing = target as Node), options);
window.addEventListener("compositionend", () => (composing = undefined), options);

/** Sliders and lists tell of input too, but of no typing. */
function noteTyping(event: Event): void {
  if (event instanceof InputEvent) typedAt = performance.now();
}

/** Whether the user types or holds a press, anywhere on the page. */
export function areHandsBusy(): boolean {
  const hasTyped = performance.now() - typedAt < PAUSE_MS || composing?.isConnected === true;
  return hasTyped || heldPress() !== undefined;
}

/** Ends once the user neither types nor holds a press: what comes then takes nothing out of his hands. */
export async function idleHands(): Promise<void> {
  while (areHandsBusy()) await new Promise((resolve) => setTimeout(resolve, LOOK_MS));
}
