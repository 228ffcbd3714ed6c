import type { ScreenshotRow } from "../document/rows/ScreenshotRow.ts";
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
