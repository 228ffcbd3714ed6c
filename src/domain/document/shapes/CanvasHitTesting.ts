import type { Point, Rect } from "#domain/core/geometry.ts";
import { ShapeRotation } from "./ShapeRotation.ts";

export const CanvasHitTesting = { contains };

/** Whether the point lies in the rectangle turned about its centre, and in the clip. Edges count. */
function contains(point: Point, rect: Rect, rotation: number, clip?: Rect): boolean {
  return isInside(point, rect, rotation) && (!clip || isInside(point, clip, 0));
}

function isInside(point: Point, { x, y, width, height }: Rect, rotation: number): boolean {
  const fromCenter = { x: point.x - (x + width / 2), y: point.y - (y + height / 2) };
  const local = ShapeRotation.toLocal(fromCenter, rotation);
  return Math.abs(local.x) <= width / 2 && Math.abs(local.y) <= height / 2;
}
