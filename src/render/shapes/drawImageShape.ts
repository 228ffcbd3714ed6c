import type { Size } from "#domain/core/geometry.ts";
import { CodableColor } from "#domain/document/fills/CodableColor.ts";
import type { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import { ImageCrop } from "#domain/document/shapes/ImageCrop.ts";
import type { DrawingContext } from "../DrawingContext.ts";
import { drawPicture } from "../paint/drawPicture.ts";
import { drawWithin } from "../paint/drawWithin.ts";
import type { PictureResources } from "../RenderResources.ts";
import { outlineInset, shapePath } from "./shapePath.ts";

/** The cropped picture in its rounded frame, and the outline over its edge. */
export function drawImageShape(
  context: DrawingContext,
  shape: CanvasShapeModel,
  size: Size,
  resources: PictureResources,
): void {
  const picture = shape.imageFileName ? resources.image(shape.imageFileName) : undefined;
  if (!picture) return;
  const frame = shapePath(shape, size, 0);
  const crop = shape.imageCrop ?? ImageCrop.identity;
  const { x, y, width, height } = ImageCrop.pictureRect(crop, picture, size);

  drawWithin(context, frame, { x: 0, y: 0, ...size }, (layer) => {
    drawPicture(layer, picture.source, {
      x: size.width / 2 + x,
      y: size.height / 2 + y,
      width,
      height,
    });
    const outlineWidth = outlineInset(shape, size);
    if (shape.outlineColorData && outlineWidth > 0) {
      layer.strokeStyle = CodableColor.css(shape.outlineColorData);
      // The outer half of the line falls outside the frame.
      layer.lineWidth = 2 * outlineWidth;
      layer.stroke(frame);
    }
  });
}
