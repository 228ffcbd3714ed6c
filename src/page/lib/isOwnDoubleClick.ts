import type { MouseEvent } from "react";

/** Where each of the last two presses landed: the elements from its target up to the window. */
let first = new WeakSet<EventTarget>();
let second = new WeakSet<EventTarget>();

window.addEventListener(
  "pointerdown",
  (event) => {
    first = second;
    second = new WeakSet(event.composedPath());
  },
  { capture: true, passive: true },
);

/**
 * Whether both presses landed in the element. The first may have opened it, or closed a menu above
 * it: for the browser that is a double click as well.
 */
export function isOwnDoubleClick({ currentTarget }: MouseEvent): boolean {
  return first.has(currentTarget) && second.has(currentTarget);
}
