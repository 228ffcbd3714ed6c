import type { Rect } from "#domain/core/geometry.ts";
import type { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import { RichText } from "#domain/text/RichText.ts";
import type { DrawingContext } from "../DrawingContext.ts";
import { inset } from "../paint/rects.ts";
import { MIN_SHRINK_SCALE, setAtScale } from "../text/fitText.ts";
import { runFontSize } from "../text/textStyle.ts";
import { platePadding } from "./drawText.ts";

/** The buttons and the shadow of a device body, as a share of its longer side. */
const DEVICE_OVERHANG = 0.05;

/**
 * The part of a shape's own axes that its drawing may touch, shadow and rotation aside. Rather too
 * large than too small: what lies outside is cut off.
 */
export function shapeReach(context: DrawingContext, shape: CanvasShapeModel): Rect {
  const box = { x: 0, y: 0, width: shape.width, height: shape.height };
  if (shape.type === "text") return textReach(context, shape, box);
  if (shape.type !== "device") return box;
  return inset(box, -DEVICE_OVERHANG * Math.max(shape.width, shape.height));
}

/** A text that is too tall runs on below its box, and glyphs lean out of their lines. */
function textReach(context: DrawingContext, shape: CanvasShapeModel, box: Rect): Rect {
  const smallestScale = shape.shrinkToFit ? MIN_SHRINK_SCALE : 1;
  const { height: textHeight } = setAtScale(context, shape, box.width, smallestScale);
  const height = Math.max(box.height, textHeight);
  const runs = [{ text: "" }, ...(RichText.displayRuns(shape) ?? [])];
  const largestFont = Math.max(...runs.map((run) => runFontSize(run, shape)));
  const glyphOverhang = largestFont + Math.max(0, shape.outlineWidth ?? 0);
  return inset({ ...box, height }, -Math.max(glyphOverhang, platePadding(shape)));
}
