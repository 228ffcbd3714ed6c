import type { Point, Rect, Size } from "../../../../domain/core/geometry.ts";
import { clamp } from "../../../../domain/core/numbers.ts";

export const BAR_WIDTH = 372;
export const BAR_HEIGHT = 42;
const EDGE_INSET = 4;
/** Between the bar and the text below it. */
const GAP = 8;

/** The bar's top left corner: above the middle of the text, inside the window. */
export function barPosition(anchor: Rect, window: Size): Point {
  const left = anchor.x + anchor.width / 2 - BAR_WIDTH / 2;
  const top = anchor.y - BAR_HEIGHT - GAP;
  return {
    x: clamp(left, EDGE_INSET, window.width - BAR_WIDTH - EDGE_INSET),
    y: clamp(top, EDGE_INSET, window.height - BAR_HEIGHT - EDGE_INSET),
  };
}
