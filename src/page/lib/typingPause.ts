/** Long enough to look for a word, and so short that nobody waits for it. */
const PAUSE_MS = 1500;

let typedAt = -Infinity;
/** The field in which an input method is at work: its letters come only at the end. */
let composing: Node | undefined;

const options = { capture: true, passive: true };
window.addEventListener("input", noteTyping, options);
window.addEventListener("compositionstart", ({ target }) => (composing = target as Node), options);
window.addEventListener("compositionend", () => (composing = undefined), options);

/** Sliders and lists tell of input too, but of no typing. */
function noteTyping(event: Event): void {
  if (event instanceof InputEvent) typedAt = performance.now();
}

/** Ends once the user has typed nothing for a moment, anywhere on the page. */
export async function typingPause(): Promise<void> {
  for (;;) {
    const rest = typedAt + PAUSE_MS - performance.now();
    if (rest <= 0 && !composing?.isConnected) return;
    await new Promise((resolve) => setTimeout(resolve, Math.max(rest, 100)));
  }
}
