import type { Point, Rect } from "../core/geometry.ts";

/** The side that a resize handle drags on one axis: left or top, right or bottom, or none. */
export type ResizeSide = "min" | "max" | undefined;
export const ResizeSide = { sign, edge };

export type GuideAxis = "vertical" | "horizontal";

/** Which way the side moves to make the frame larger. */
function sign(side: ResizeSide): -1 | 0 | 1 {
  if (side === undefined) return 0;
  return side === "min" ? -1 : 1;
}

/** The coordinate of that side, as a guide of the axis measures it: x for vertical guides. */
function edge(side: "min" | "max", rect: Rect, axis: GuideAxis): number {
  const start: keyof Point = axis === "vertical" ? "x" : "y";
  if (side === "min") return rect[start];
  return rect[start] + (axis === "vertical" ? rect.width : rect.height);
}
