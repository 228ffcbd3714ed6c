let held = false;

function note(event: PointerEvent): void {
  held = event.buttons !== 0;
}

for (const type of ["pointerdown", "pointermove", "pointerup", "pointercancel"] as const) {
  window.addEventListener(type, note, { capture: true, passive: true });
}

/** Whether a button of the mouse, or a finger, is down anywhere on the page. */
export function isPointerHeld(): boolean {
  return held;
}
