import type { PointerEvent } from "react";
import type { EditorStore } from "./store/EditorStore.ts";

const CONTROLS = "a[href], button, input, select, textarea, label, [tabindex]:not(main)";

/** A press beside all controls selects the row around it, or none. */
export function selectPressedRow(store: EditorStore, event: PointerEvent<HTMLElement>): void {
  const { target, currentTarget } = event;
  // Menus and dialogs opened from a row pass their presses on, though they stand elsewhere.
  if (!(target instanceof Element) || !currentTarget.contains(target)) return;
  if (target.closest(CONTROLS) || isOnScrollBar(target, event)) return;
  const row = target.closest<HTMLElement>("[data-row-id]");
  store.getState().selectRow(row?.dataset["rowId"]);
}

function isOnScrollBar(element: Element, { clientX, clientY }: PointerEvent): boolean {
  const { clientWidth, clientHeight, clientLeft, clientTop } = element;
  const scrolls = element.scrollWidth > clientWidth || element.scrollHeight > clientHeight;
  const box = element.getBoundingClientRect();
  const x = clientX - box.left - clientLeft;
  const y = clientY - box.top - clientTop;
  return scrolls && (x < 0 || x >= clientWidth || y < 0 || y >= clientHeight);
}
