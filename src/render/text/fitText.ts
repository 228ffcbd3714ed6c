/** Whether a text stands in its box, and how far a shrinking text shrinks. */
import type { Size } from "#domain/core/geometry.ts";
import type { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import { RichText } from "#domain/text/RichText.ts";
import type { DrawingContext } from "../DrawingContext.ts";
import { layout } from "./layout.ts";
import { layoutRich } from "./layoutRich.ts";
import { displayText, textStyle } from "./textStyle.ts";

export const MIN_SHRINK_SCALE = 0.5;

/** Halvings between the smallest scale and 1: the answer is a multiple of 1/512. */
const SCALE_SEARCH_STEPS = 8;

/** The scale of the font size at which the shape draws its text in a box. */
export function drawnFontScale(
  context: DrawingContext,
  shape: CanvasShapeModel,
  size: Size,
): number {
  return shape.shrinkToFit ? shrinkToFitScale(context, shape, size) : 1;
}

export function shrinkToFitScale(
  context: DrawingContext,
  shape: CanvasShapeModel,
  size: Size,
): number {
  if (fitsAtScale(context, shape, size, 1)) return 1;
  if (!fitsAtScale(context, shape, size, MIN_SHRINK_SCALE)) return MIN_SHRINK_SCALE;
  let fitting = MIN_SHRINK_SCALE;
  let tooLarge = 1;
  for (let step = 0; step < SCALE_SEARCH_STEPS; step++) {
    const middle = (fitting + tooLarge) / 2;
    if (fitsAtScale(context, shape, size, middle)) fitting = middle;
    else tooLarge = middle;
  }
  return fitting;
}

/** Only the height is compared: every line is made to fit the width. */
export function fitsAtScale(
  context: DrawingContext,
  shape: CanvasShapeModel,
  size: Size,
  scale: number,
): boolean {
  if (size.width <= 0 || size.height <= 0) return true;
  return contentHeight(context, shape, size.width, scale) <= size.height;
}

/** The height of the shape's text set into a width. */
export function contentHeight(
  context: DrawingContext,
  shape: CanvasShapeModel,
  width: number,
  scale: number,
): number {
  const runs = RichText.displayRuns(shape);
  return runs
    ? layoutRich(context, runs, shape, scale, width).height
    : layout(context, displayText(shape), textStyle(shape, scale), width).height;
}
