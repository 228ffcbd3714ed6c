/** How far a text box can grow up and down, and how growth is shared between the two. */
import type { Rect } from "#domain/core/geometry.ts";
import { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import type { TextVerticalAlign } from "#domain/document/shapes/textAligns.ts";

export interface VerticalRoom {
  readonly above: number;
  readonly below: number;
}

/** The free height around the box up to the canvas edges and the nearest shapes over and under it. */
export function verticalRoom(
  box: Rect,
  obstacles: readonly CanvasShapeModel[],
  canvasHeight: number,
): VerticalRoom {
  const bottom = box.y + box.height;
  let above = Math.max(0, box.y);
  let below = Math.max(0, canvasHeight - bottom);
  for (const { minX, minY, maxX, maxY } of obstacles.map(CanvasShapeModel.aabb)) {
    if (maxX <= box.x || minX >= box.x + box.width) continue;
    if (minY >= bottom) below = Math.min(below, minY - bottom);
    else if (maxY <= box.y) above = Math.min(above, box.y - maxY);
  }
  return { above, below };
}

/** The part of the growth that goes up; what one side can't take goes to the other. */
export function upwardShare(
  growth: number,
  align: TextVerticalAlign,
  { above, below }: VerticalRoom,
): number {
  switch (align) {
    case "top":
      return growth - Math.min(growth, below);
    case "bottom":
      return Math.min(growth, above);
    case "center": {
      const up = Math.min(growth / 2, above);
      return growth - Math.min(growth - up, below);
    }
  }
}
