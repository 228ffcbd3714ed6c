/*
 * Draws the picture of a shape's SVG content if the resources hold it, and leaves the context
 * untouched if they don't or if the shape has no content.
 */
import type { Size } from "#domain/core/geometry.ts";
import { CodableColor } from "#domain/document/fills/CodableColor.ts";
import type { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import type { DrawingContext } from "../DrawingContext.ts";
import { drawAsLayer } from "../paint/drawAsLayer.ts";
import { drawPicture } from "../paint/drawPicture.ts";
import type { PictureResources } from "../RenderResources.ts";

/** Artwork stretched over the box, as it is or as a silhouette in the shape's colour. */
export function drawSvg(
  context: DrawingContext,
  shape: CanvasShapeModel,
  size: Size,
  resources: PictureResources,
): void {
  const artwork = shape.svgContent ? resources.svg(shape.svgContent) : undefined;
  if (!artwork) return;
  const box = { x: 0, y: 0, ...size };
  if (!shape.svgUseColor) {
    drawPicture(context, artwork.source, box);
    return;
  }
  // On the context itself "source-in" would also wipe out what was painted before. Inside the
  // layer it keeps the colour just where the artwork, which must be drawn first, has left pixels.
  drawAsLayer(context, box, (layer) => {
    drawPicture(layer, artwork.source, box);
    layer.globalCompositeOperation = "source-in";
    layer.fillStyle = CodableColor.css(shape.colorData);
    layer.fillRect(0, 0, size.width, size.height);
  });
}
