import type { Size } from "#domain/core/geometry.ts";
import { CanvasShapeModel } from "#domain/document/CanvasShapeModel.ts";
import { CodableColor } from "#domain/document/CodableColor.ts";
import { gradientStyle } from "../paint/gradientStyle.ts";
import { backgroundImage } from "../paint/paintBackground.ts";
import type { PictureResources } from "../paint/paintBackground.ts";
import { paintImage } from "../paint/paintImage.ts";
import { outlineInset, shapePath } from "./shapePath.ts";

/** A rectangle, circle or star. The outline lies under the whole body and shows through it. */
export function drawOutlinedShape(
  context: CanvasRenderingContext2D,
  shape: CanvasShapeModel,
  size: Size,
  resources: PictureResources,
): void {
  context.save();
  const outlineWidth = outlineInset(shape, size);
  if (shape.outlineColorData && outlineWidth > 0) {
    context.fillStyle = CodableColor.css(shape.outlineColorData);
    context.fill(shapePath(shape, size, 0));
  }
  fillShapeBody(context, shape, size, shapePath(shape, size, outlineWidth), resources);
  context.restore();
}

/** Gradients and pictures are laid over the whole box, whatever the outline takes of it. */
function fillShapeBody(
  context: CanvasRenderingContext2D,
  shape: CanvasShapeModel,
  size: Size,
  body: Path2D,
  resources: PictureResources,
): void {
  const fillStyle = CanvasShapeModel.resolvedFillStyle(shape);
  context.fillStyle =
    fillStyle === "gradient"
      ? gradientStyle(context, CanvasShapeModel.resolvedFillGradient(shape), size)
      : CodableColor.css(shape.colorData);
  context.fill(body);

  const config = shape.fillImageConfig;
  const picture = fillStyle === "image" && config ? backgroundImage(config, resources) : undefined;
  if (!config || !picture) return;
  context.clip(body);
  paintImage(context, picture, config, size);
}
