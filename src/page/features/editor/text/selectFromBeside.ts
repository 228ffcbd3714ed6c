import type { MouseEvent } from "react";
import { placeSelection } from "./fieldText.ts";

/**
 * A press in the empty part of a text's box: above the text the caret goes to its start, below it to its
 * end, and until the release all letters from there to the pointer are selected.
 */
export function selectFromBeside(field: HTMLElement, press: MouseEvent): void {
  press.preventDefault();
  const isAbove = press.clientY < field.getBoundingClientRect().top;
  const caret = isAbove ? 0 : field.textContent.length;
  field.focus({ preventScroll: true });
  placeSelection(field, { start: caret, end: caret });
  if (press.button !== 0) return;
  const listening = new AbortController();
  const follow = (event: PointerEvent) => {
    if (event.buttons === 0) listening.abort();
    else extendTo(field, event);
  };
  for (const type of ["pointerup", "pointercancel", "pointermove"] as const) {
    window.addEventListener(type, follow, { signal: listening.signal, capture: true });
  }
}

/** Selects up to the letters next to the pointer: the browser finds them only from the field. */
function extendTo(field: HTMLElement, { clientX, clientY }: PointerEvent): void {
  const { left, right, top, bottom } = field.getBoundingClientRect();
  const x = Math.min(Math.max(clientX, left + 1), right - 1);
  const y = Math.min(Math.max(clientY, top + 1), bottom - 1);
  const place = document.caretPositionFromPoint(x, y);
  if (!place || !field.contains(place.offsetNode)) return;
  document.getSelection()?.extend(place.offsetNode, place.offset);
}
