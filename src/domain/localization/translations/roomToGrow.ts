/** How far a text box can grow up and down, and how growth is shared between the two. */
import type { Rect } from "#domain/core/geometry.ts";
import type { ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";
import { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import type { TextVerticalAlign } from "#domain/document/shapes/textAligns.ts";

export interface VerticalRoom {
  readonly above: number;
  readonly below: number;
}

/** Of a screenshot's width. A narrow text is far from the sides, and may come nearer to the top. */
const WIDEST_MARGIN = 1 / 16;

/**
 * The free height around the box, up to the nearest edges of other shapes above and below its middle: it
 * stays on the shape that it stands on, and covers no more of one that reaches into it. From the top and
 * bottom of the screenshot it keeps the distance that it has to the sides.
 */
export function verticalRoom(
  box: Rect,
  others: readonly CanvasShapeModel[],
  { templateWidth, templateHeight }: ScreenshotRow,
): VerticalRoom {
  // A text may begin on one screenshot and end on another.
  const toSide = (x: number) => Math.abs(x - Math.round(x / templateWidth) * templateWidth);
  const sides = Math.min(toSide(box.x), toSide(box.x + box.width));
  const margin = Math.min(sides, WIDEST_MARGIN * templateWidth);
  let [highest, lowest] = [margin, templateHeight - margin];
  for (const edge of others.flatMap((shape) => edgesAround(box, shape))) {
    if (edge <= box.y + box.height / 2) highest = Math.max(highest, edge);
    else lowest = Math.min(lowest, edge);
  }
  return {
    above: Math.max(0, box.y - highest),
    below: Math.max(0, lowest - box.y - box.height),
  };
}

/** The heights at which the shape begins and ends over the width of the box. */
function edgesAround(box: Rect, shape: CanvasShapeModel): number[] {
  const { minX, minY, maxX, maxY } = CanvasShapeModel.aabb(shape);
  const [right, bottom, middle] = [box.x + box.width, box.y + box.height, box.y + box.height / 2];
  if (maxX <= box.x || minX >= right) return [];
  // A text in the same place holds nothing up, nor does a mark behind some of the words.
  const isPart =
    shape.type === "text"
      ? minY < middle && maxY > middle
      : minY >= box.y && maxY <= bottom && maxY - minY < box.height / 2;
  if (isPart) return [];

  const center = { x: (minX + maxX) / 2, y: (minY + maxY) / 2 };
  const reach = (2 * Math.max(center.x - box.x, right - center.x)) / shape.width;
  if (shape.type !== "circle" || reach >= 1) return [minY, maxY];
  // The wider the box, the less of a circle's height has room for it.
  const half = (Math.sqrt(1 - reach ** 2) * shape.height) / 2;
  return [minY, center.y - half, center.y + half, maxY];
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
