import type { MouseEvent as ReactMouseEvent } from "react";

/** What a press sets off. Canvases and texts take every press as it comes. */
const BUTTONS = [
  "button, a[href], label, summary, input:is([type=checkbox], [type=radio])",
  "[role=button], [role=switch], [role=checkbox], [role=radio], [role=tab], [role=option]",
  "[role=menuitem], [role=menuitemcheckbox], [role=menuitemradio]",
].join();

/** Where the first press of a multiple click landed, or a key went down that is held. */
interface Place {
  readonly target: EventTarget | undefined;
  /** From the target up to the window, each with the screen that it showed. */
  readonly screens: WeakMap<EventTarget, string | undefined>;
}

const placeOf = (event: Event): Place => {
  const path = event.composedPath();
  return { target: path[0], screens: new WeakMap(path.map((each) => [each, screenOf(each)])) };
};

let clicked: Place | undefined;
let held: Place | undefined;

/**
 * One rule for the whole window: who clicks twice or holds a key means what was there when the press
 * began. Later presses do nothing to a button that has come there since. Returns what ends it.
 *
 * - `data-screen` names what an element shows when it keeps its buttons for what comes next, as a
 *   wizard does: under another name, all in it is new.
 * - `data-moves` is for a button that moves what it stands at, in that direction. The one that comes
 *   in its place, the neighbour's, goes on.
 */
export function keepToPressed(): () => void {
  let isStray = false;
  const press = (event: MouseEvent) => {
    if (event.detail <= 1) clicked = placeOf(event);
    isStray = event.detail > 1 && isNewButton(event);
    if (isStray) end(event);
  };
  const follow = (event: MouseEvent) => {
    if (isStray && event.detail > 1) end(event);
  };
  const hold = (event: KeyboardEvent) => {
    if (event.key !== "Enter" && event.key !== " ") return;
    if (!event.repeat) held = placeOf(event);
    else if (held?.target !== event.composedPath()[0] || hasNewScreen(event, held)) end(event);
  };
  const listening = new AbortController();
  // Before all that the presses are for.
  const options = { signal: listening.signal, capture: true };
  window.addEventListener("mousedown", press, options);
  for (const type of ["mouseup", "click", "dblclick"] as const) {
    window.addEventListener(type, follow, options);
  }
  window.addEventListener("keydown", hold, options);
  return () => listening.abort();
}

/**
 * Whether both presses landed in the element. The first may have opened it, or closed a menu above
 * it: for the browser that is a double click as well.
 */
export function isOwnDoubleClick({ currentTarget }: ReactMouseEvent): boolean {
  return clicked?.screens.has(currentTarget) === true;
}

function isNewButton(event: MouseEvent): boolean {
  const target = event.composedPath()[0];
  const button = target instanceof Element && target.closest<HTMLElement>(BUTTONS);
  if (!button) return false;
  const first = clicked?.target;
  const moves = button.dataset["moves"];
  if (moves && first instanceof Element && first.closest(`[data-moves=${moves}]`)) return false;
  return !clicked?.screens.has(button) || hasNewScreen(event, clicked);
}

function hasNewScreen(event: Event, place: Place | undefined): boolean {
  return event.composedPath().some((each) => screenOf(each) !== place?.screens.get(each));
}

function screenOf(element: EventTarget): string | undefined {
  return element instanceof HTMLElement ? element.dataset["screen"] : undefined;
}

function end(event: Event): void {
  event.preventDefault();
  event.stopImmediatePropagation();
}
