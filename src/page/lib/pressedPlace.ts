import type { MouseEvent as ReactMouseEvent } from "react";

/** What a press sets off. Canvases and texts take every press as it comes. */
const BUTTONS = [
  "button, a[href], label, summary, input:is([type=checkbox], [type=radio])",
  "[role=button], [role=switch], [role=checkbox], [role=radio], [role=tab], [role=option]",
  "[role=menuitem], [role=menuitemcheckbox], [role=menuitemradio]",
].join();

/** Sliders and the like, which a press sets to where it lands. */
const SET_BY_PLACE = "[role=slider], [role=group]:not([data-canvas])";

/** How far the pointer may go in a press that drags nothing, in pixels. */
const SLOP = 4;
/** How soon the next press follows in a double-click, unless the system has another time for it. */
const DOUBLE_CLICK_MS = 500;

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
  let lastDown = { timeStamp: -DOUBLE_CLICK_MS, x: 0, y: 0 };
  /** The first `pointerdown` of a multiple click. Where that is prevented, no `mousedown` follows. */
  let pointed: Place = new WeakMap();
  let isStray = false;

  /** Here sliders begin. The browser counts the clicks only afterwards. */
  const point = (event: PointerEvent) => {
    const { timeStamp, x, y } = event;
    const isSoon = timeStamp - lastDown.timeStamp < DOUBLE_CLICK_MS;
    const isAgain = isSoon && isWithinSlop(event, lastDown);
    lastDown = { timeStamp, x, y };
    if (!isAgain) pointed = placeOf(event);
    // Prevented, it would keep the browser from telling of the click.
    else if (isOnNewControl(event, pointed)) event.stopImmediatePropagation();
  };
  const press = (event: MouseEvent) => {
    const button = closest(event, BUTTONS);
    begun = button && { event, button };
    if (event.detail <= 1) {
      clicked = placeOf(event);
      moved = button?.dataset["moves"];
    }
    isStray = isOnNewControl(event, clicked);
    follow(event);
  };
  /** The button from under which the page has moved, and which is pressed all the same. */
  const lostButton = (event: MouseEvent) =>
    begun && !isStray && hasSlipped(begun.button, begun.event, event) ? begun.button : undefined;
  const follow = (event: MouseEvent) => {
    if (lostButton(event) || (isStray && event.detail > 1)) stop(event);
  };
  const click = (event: MouseEvent) => {
    const lost = lostButton(event);
    follow(event);
    begun = undefined;
    lost?.click();
  };
  const hold = (event: KeyboardEvent) => {
    if (event.key !== "Enter" && event.key !== " ") return;
    if (!event.repeat) held = placeOf(event);
    else if (isNew(event.composedPath()[0]!, event, held)) stop(event);
  };

  const listening = new AbortController();
  // The press is heard before all that it is for.
  const options = { signal: listening.signal, capture: true };
  window.addEventListener("pointerdown", point, options);
  window.addEventListener("mousedown", press, options);
  window.addEventListener("mouseup", follow, options);
  window.addEventListener("click", click, options);
  window.addEventListener("dblclick", follow, options);
  window.addEventListener("keydown", hold, options);
  // The window's own menus keep the next press of a key to themselves, but not what follows from it.
  window.addEventListener("keyup", () => (held = new WeakMap()), options);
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

function closest(event: Event, selector: string): HTMLElement | undefined {
  const [target] = event.composedPath();
  return (target instanceof Element && target.closest<HTMLElement>(selector)) || undefined;
}

/** Whether the event is on a control that the first press of the multiple click, there, hasn't met. */
function isOnNewControl(event: Event, first: Place): boolean {
  const control = closest(event, `${BUTTONS}, ${SET_BY_PLACE}`);
  const moves = control?.dataset["moves"];
  const goesOn = moves !== undefined && moves === moved;
  return control !== undefined && !goesOn && isNew(control, event, first);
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
  return isWithinSlop(begun, ended) && !isUnderPointer;
}

interface WindowPoint {
  readonly x: number;
  readonly y: number;
}

function isWithinSlop(a: WindowPoint, b: WindowPoint): boolean {
  return Math.hypot(a.x - b.x, a.y - b.y) <= SLOP;
}

function stop(event: Event): void {
  event.preventDefault();
  event.stopImmediatePropagation();
}
