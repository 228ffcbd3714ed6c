/** Presses that follow from another one: in a multiple click, and while a key is held. */
import { type MouseEvent as ReactMouseEvent, useLayoutEffect } from "react";

/** How soon, and how near, the browser counts the next press to the same click. */
const NEXT_MS = 500;
const NEXT_PIXELS = 4;

interface Press {
  readonly timeStamp: number;
  readonly x: number;
  readonly y: number;
  /** The elements from its target up to the window. */
  readonly on: WeakSet<EventTarget>;
}

/** The last two presses, anywhere on the page. */
let first: Press | undefined;
let second: Press | undefined;

window.addEventListener(
  "pointerdown",
  (event) => {
    const { timeStamp, x, y } = event;
    first = second;
    second = { timeStamp, x, y, on: new WeakSet(event.composedPath()) };
  },
  { capture: true, passive: true },
);

/**
 * Whether both presses landed in the element. The first may have opened it, or closed a menu above
 * it: for the browser that is a double click as well.
 */
export function isOwnDoubleClick({ currentTarget }: ReactMouseEvent): boolean {
  return first?.on.has(currentTarget) === true && second?.on.has(currentTarget) === true;
}

let ended = new AbortController();

/**
 * For what puts something new under the user's hand: the rest of a multiple click, or of a held key,
 * was meant for what was there before, and does nothing. The next press counts again.
 */
export function endPress(): void {
  ended.abort();
  ended = new AbortController();
  const options = { signal: ended.signal, capture: true };
  const take = (event: MouseEvent | KeyboardEvent) => {
    if (event instanceof KeyboardEvent ? event.repeat : event.detail > 1) {
      event.preventDefault();
      event.stopImmediatePropagation();
    } else if (event.type !== "click") ended.abort();
  };
  for (const type of ["mousedown", "click", "dblclick", "keydown"] as const) {
    window.addEventListener(type, take, options);
  }
  // Sliders and canvases begin with this event, before the browser has counted the press.
  const point = (event: PointerEvent) => {
    if (first && second && isNext(second, first)) event.stopImmediatePropagation();
  };
  window.addEventListener("pointerdown", point, options);
}

function isNext(press: Press, last: Press): boolean {
  const isNear = Math.hypot(press.x - last.x, press.y - last.y) < NEXT_PIXELS;
  return isNear && press.timeStamp - last.timeStamp < NEXT_MS;
}

/** The same for a component that appears or goes, or that shows another page in the same place. */
export function useOwnPresses(page?: string): void {
  useLayoutEffect(() => {
    endPress();
    return endPress;
  }, [page]);
}
