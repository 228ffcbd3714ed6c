import type { KeyboardEvent } from "react";

/** The arrow keys go from cell to cell of a table, unless a text is being edited. */
export function moveThroughCells(event: KeyboardEvent): void {
  const { target, key, altKey, ctrlKey, metaKey, shiftKey } = event;
  if (target instanceof HTMLTextAreaElement || altKey || ctrlKey || metaKey || shiftKey) return;
  const cell = target instanceof Element && target.closest("[role=cell]");
  const next = cell && neighbour(cell, key);
  if (!next) return;
  event.preventDefault();
  focusText(next);
}

/** The text comes first in its cell, whether it can be edited or not. */
export function focusText(cell: Element | null): void {
  const text = cell?.firstElementChild;
  if (text instanceof HTMLElement) text.focus();
}

function neighbour(cell: Element, key: string): Element | null | undefined {
  const line = cell.parentElement;
  const column = Array.prototype.indexOf.call(line?.children, cell);
  const isMirrored = document.documentElement.dir === "rtl";
  switch (key) {
    case "ArrowUp":
      return line?.previousElementSibling?.children[column];
    case "ArrowDown":
      return line?.nextElementSibling?.children[column];
    case "ArrowLeft":
      return isMirrored ? cell.nextElementSibling : cell.previousElementSibling;
    case "ArrowRight":
      return isMirrored ? cell.previousElementSibling : cell.nextElementSibling;
    default:
      return undefined;
  }
}
