import type { KeyboardEvent } from "react";

/** The arrow keys go from cell to cell of a table, unless a text is being edited. */
export function moveThroughCells(event: KeyboardEvent): void {
  const { target, key, altKey, ctrlKey, metaKey, shiftKey } = event;
  if (!(target instanceof HTMLButtonElement) || altKey || ctrlKey || metaKey || shiftKey) return;
  const cell = target.closest("[role=cell]");
  const next = cell && neighbour(cell, key);
  if (!next) return;
  event.preventDefault();
  next.querySelector("button")?.focus();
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
