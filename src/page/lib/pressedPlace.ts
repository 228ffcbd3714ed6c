import type { MouseEvent as ReactMouseEvent } from "react";

/** What a press sets off. Canvases and texts take every press as it comes. */
const BUTTONS = [
  "button, a[href], label, summary, input:is([type=checkbox], [type=radio])",
  "[role=button], [role=switch], [role=checkbox], [role=radio], [role=tab], [role=option]",
  "[role=menuitem], [role=menuitemcheckbox], [role=menuitemradio]",
].join();

/** How far the pointer may go in a press that drags nothing, in pixels. */
const SLOP = 4;

/** All from where a press or key went down up to the window, each with the screen that it showed. */
type Place = WeakMap<EventTarget, string | undefined>;

/** The first press of a multiple click, and the way in which its button moves things. */
let clicked: Place = new WeakMap();
let moved: string | undefined;

/**
 * One rule for the whole window: a press means what was there when it began. Whoever clicks twice or
 * holds a key presses no button that has come there since; and a button that the page has moved away
 * meanwhile, because the press ended the typing in a field, is pressed all the same. Returns what ends
 * the rule.
 *
 * - `data-screen` names what an element shows when it keeps its buttons for what comes next, as a
 *   wizard does: under another name, all in it is new.
 * - `data-moves` is for a button that moves what it stands at, in that direction. The one that comes
 *   in its place, the neighbour's, goes on.
 */
export function keepToPressed(): () => void {
  let held: Place = new WeakMap();
  let begun: { readonly event: MouseEvent; readonly button: HTMLElement } | undefined;
  let isStray = false;

  const press = (event: MouseEvent) => {
    const button = buttonAt(event);
    const moves = button?.dataset["moves"];
    begun = button && { event, button };
    if (event.detail <= 1) {
      clicked = placeOf(event);
      moved = moves;
    }
    const goesOn = moves !== undefined && moves === moved;
    isStray = button !== undefined && !goesOn && isNew(button, event, clicked);
    follow(event);
  };
  const follow = (event: MouseEvent) => {
    if (isStray && event.detail > 1) stop(event);
  };
  const click = (event: MouseEvent) => {
    const lost = !isStray && begun && hasSlipped(begun.button, begun.event, event) && begun.button;
    begun = undefined;
    follow(event);
    if (!lost) return;
    stop(event);
    lost.click();
  };
  const hold = (event: KeyboardEvent) => {
    if (event.key !== "Enter" && event.key !== " ") return;
    if (!event.repeat) held = placeOf(event);
    else if (event.target && isNew(event.target, event, held)) stop(event);
  };

  const listening = new AbortController();
  // Before all that the presses are for.
  const options = { signal: listening.signal, capture: true };
  window.addEventListener("mousedown", press, options);
  window.addEventListener("mouseup", follow, options);
  window.addEventListener("click", click, options);
  window.addEventListener("dblclick", follow, options);
  window.addEventListener("keydown", hold, options);
  return () => listening.abort();
}

/**
 * Whether both presses landed in the element. The first may have opened it, or closed a menu above
 * it: for the browser that is a double click as well.
 */
export function isOwnDoubleClick({ currentTarget }: ReactMouseEvent): boolean {
  return clicked.has(currentTarget);
}

function placeOf(event: Event): Place {
  return new WeakMap(event.composedPath().map((each) => [each, screenOf(each)]));
}

function screenOf(element: EventTarget): string | undefined {
  return element instanceof HTMLElement ? element.dataset["screen"] : undefined;
}

function buttonAt(event: Event): HTMLElement | undefined {
  const [target] = event.composedPath();
  return (target instanceof Element && target.closest<HTMLElement>(BUTTONS)) || undefined;
}

/** Whether the element, on which the event is, or its screen has come since the place was noted. */
function isNew(element: EventTarget, event: Event, place: Place): boolean {
  return (
    !place.has(element) || event.composedPath().some((each) => screenOf(each) !== place.get(each))
  );
}

/** Whether the page has moved the button from under a pointer that stayed where it was. */
function hasSlipped(button: HTMLElement, begun: MouseEvent, ended: MouseEvent): boolean {
  const { detail, x, y } = ended;
  if (detail === 0 || !button.isConnected || ended.composedPath().includes(button)) return false;
  const { left, top, right, bottom } = button.getBoundingClientRect();
  const isUnderPointer = x >= left && x < right && y >= top && y < bottom;
  const isStill = Math.hypot(x - begun.x, y - begun.y) <= SLOP;
  return isStill && !isUnderPointer;
}

function stop(event: Event): void {
  event.preventDefault();
  event.stopImmediatePropagation();
}
