import type { Rect } from "#domain/core/geometry.ts";
import type { DrawingContext } from "../DrawingContext.ts";
import type { LoadedImage } from "../resources/LoadedImage.ts";

/** Draws a whole picture into a rectangle. Most are drawn far smaller than they are. */
export function drawPicture(
  context: DrawingContext,
  source: LoadedImage["source"],
  { x, y, width, height }: Rect,
): void {
  context.imageSmoothingEnabled = true;
  context.imageSmoothingQuality = "high";
  context.drawImage(source, x, y, width, height);
}
