import type { ScreenshotRow } from "../document/rows/ScreenshotRow.ts";
import { CanvasShapeModel } from "../document/shapes/CanvasShapeModel.ts";

/** 10 screen pixels at 100 %, by the row's height: three phones fit into their screenshot. */
const ASIDE = 1 / 50;

/**
 * The new shape, moved aside where it would hide another of its kind, such as the phone in the middle. Words above
 * and below keep their room.
 */
export function besideItsLike(row: ScreenshotRow, shape: CanvasShapeModel): CanvasShapeModel {
  const aside = ASIDE * row.templateHeight;
  const isHidden = ({ type, x, y, width, height }: CanvasShapeModel) => {
    // Much smaller ones are decorations, and much larger ones can be seen around it.
    if (type !== shape.type || width < 0.5 * shape.width || width > 1.25 * shape.width)
      return false;
    const [wider, higher] = [width - shape.width, height - shape.height];
    const across = Math.abs(x - shape.x + wider / 2) + Math.min(wider, 0) / 2;
    const down = Math.abs(y - shape.y + higher / 2) + Math.min(higher, 0) / 2;
    return Math.max(across, down) < aside / 2;
  };
  if (!row.shapes.some(isHidden)) return shape;
  return besideItsLike(row, CanvasShapeModel.translated(shape, aside, 0));
}
