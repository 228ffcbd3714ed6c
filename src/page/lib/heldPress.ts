let presses = 0;
let isHeld = false;

function note({ type, buttons }: PointerEvent): void {
  if (type === "pointerdown") presses += 1;
  isHeld = buttons !== 0;
}

for (const type of ["pointerdown", "pointermove", "pointerup", "pointercancel"] as const) {
  window.addEventListener(type, note, { capture: true, passive: true });
}

/**
 * The number of the press that is going on, of a button of the mouse or a finger anywhere on the page;
 * none while nothing is held.
 */
export function heldPress(): number | undefined {
  return isHeld ? presses : undefined;
}
