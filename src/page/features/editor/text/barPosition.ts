import type { Point, Rect } from "#domain/core/geometry.ts";
import { clamp } from "#domain/core/numbers.ts";

export const BAR_WIDTH = 372;
export const BAR_HEIGHT = 42;
const EDGE_INSET = 4;
/** The room between the bar and the text below it. */
const GAP = 8;

/** The bar's top left corner: above the middle of the text, inside the area. */
export function barPosition(anchor: Rect, area: Rect): Point {
  const left = anchor.x + anchor.width / 2 - BAR_WIDTH / 2;
  const top = anchor.y - BAR_HEIGHT - GAP;
  const right = area.x + area.width - BAR_WIDTH - EDGE_INSET;
  const bottom = area.y + area.height - BAR_HEIGHT - EDGE_INSET;
  return {
    x: clamp(left, area.x + EDGE_INSET, right),
    y: clamp(top, area.y + EDGE_INSET, bottom),
  };
}
