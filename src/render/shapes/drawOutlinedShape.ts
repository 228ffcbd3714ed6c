import type { Size } from "#domain/core/geometry.ts";
import { CodableColor } from "#domain/document/fills/CodableColor.ts";
import { Fill } from "#domain/document/fills/Fill.ts";
import { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import type { DrawingContext } from "../DrawingContext.ts";
import { paintFill } from "../paint/paintFill.ts";
import type { PictureResources } from "../RenderResources.ts";
import { outlineInset, shapePath } from "./shapePath.ts";

/** A rectangle, circle or star. The outline lies under the whole body and shows through it. */
export function drawOutlinedShape(
  context: DrawingContext,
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
  // An outline up to the middle leaves no body: a picture would fill the whole box.
  if (2 * outlineWidth < Math.min(size.width, size.height)) {
    const body = shapePath(shape, size, outlineWidth);
    paintFill(context, Fill.ofShape(shape), size, resources, { body });
  }
  context.restore();
}

/** Whether the shape is a single fill, on which its opacity acts once without a layer. */
export function isFilledOnce(shape: CanvasShapeModel): boolean {
  return (
    (shape.type === "rectangle" || shape.type === "circle") &&
    outlineInset(shape, shape) === 0 &&
    CanvasShapeModel.resolvedFillStyle(shape) !== "image"
  );
}
