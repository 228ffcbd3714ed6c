import { clamp } from "#domain/core/numbers.ts";
import styles from "../canvas.module.css";
import type { PointerState } from "./canvasPress.ts";

/** So near the edge, in screen pixels, the view begins to follow: at the window's own there is no beyond. */
const REACH = 12;
/** Screen pixels a frame. */
const FASTEST = 24;

/** Moves the view by a step when the pointer drags at its edge, as far as the canvas goes. */
export function scrollTowards(canvas: Element, { clientX, clientY }: PointerState): void {
  const { left, right, top, bottom } = canvas.getBoundingClientRect();
  const row = canvas.closest(`.${styles["scroller"]}`);
  const across = row?.getBoundingClientRect();
  if (row && across) row.scrollLeft += step(clientX, across.left, across.right, left, right);
  const main = canvas.closest("main");
  const down = main?.getBoundingClientRect();
  if (main && down) main.scrollTop += step(clientY, down.top, down.bottom, top, bottom);
}

/** The further out, the faster. */
function step(at: number, start: number, end: number, first: number, last: number): number {
  const out = Math.min(at - start - REACH, 0) + Math.max(at - end + REACH, 0);
  const speed = clamp(out, -FASTEST, FASTEST);
  return clamp(speed, Math.min(first - start, 0), Math.max(last - end, 0));
}
