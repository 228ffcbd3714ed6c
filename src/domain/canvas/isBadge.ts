import { ScreenshotRow } from "../document/rows/ScreenshotRow.ts";
import type { CanvasShapeModel } from "../document/shapes/CanvasShapeModel.ts";

/** The part of its screenshot that a badge or a button fills at the most. */
const LARGEST_BADGE = 0.15;

/** Whether the shape is small enough to be a badge or a button, and can carry words. */
export function isBadge(
  { templateWidth, templateHeight }: ScreenshotRow,
  { type, width, height }: CanvasShapeModel,
): boolean {
  const isPlain = type === "rectangle" || type === "circle";
  return isPlain && width * height < LARGEST_BADGE * templateWidth * templateHeight;
}

/** Whether the text lies on a badge, or on a colour of its own. */
export function isOnBadge(row: ScreenshotRow, text: CanvasShapeModel): boolean {
  if (text.textBackgroundColorData) return true;
  const middle = { x: text.x + text.width / 2, y: text.y + text.height / 2 };
  return ScreenshotRow.activeShapes(row).some(
    (shape) => isBadge(row, shape) && ScreenshotRow.contains(row, shape, middle),
  );
}
