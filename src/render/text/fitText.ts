/** Whether a text stands in its box, and how far a shrinking text shrinks. */
import type { Size } from "#domain/core/geometry.ts";
import type { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import type { TextMeasure } from "#domain/text/MeasureText.ts";
import { RichText } from "#domain/text/RichText.ts";
import type { DrawingContext } from "../DrawingContext.ts";
import { layout, type TextLayout } from "./layout.ts";
import { layoutRich, type RichTextLayout } from "./layoutRich.ts";
import { partedWords } from "./partedWords.ts";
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

/**
 * The largest scale at which every line is in the box, and no more words are parted than at the smallest
 * one. What no scale keeps whole thus shrinks nothing.
 */
export function shrinkToFitScale(
  context: DrawingContext,
  shape: CanvasShapeModel,
  size: Size,
): number {
  if (size.width <= 0 || size.height <= 0) return 1;
  const atFullSize = setAtScale(context, shape, size.width, 1);
  if (atFullSize.height <= size.height && atFullSize.partedWords === 0) return 1;
  const atSmallest = setAtScale(context, shape, size.width, MIN_SHRINK_SCALE);
  if (atSmallest.height > size.height) return MIN_SHRINK_SCALE;

  const fits = ({ height, partedWords }: TextMeasure) =>
    height <= size.height && partedWords <= atSmallest.partedWords;
  if (fits(atFullSize)) return 1;
  let fitting = MIN_SHRINK_SCALE;
  let tooLarge = 1;
  for (let step = 0; step < SCALE_SEARCH_STEPS; step++) {
    const middle = (fitting + tooLarge) / 2;
    if (fits(setAtScale(context, shape, size.width, middle))) fitting = middle;
    else tooLarge = middle;
  }
  return fitting;
}

/** Whether every line is in the box and every word whole, as the shape draws its text. */
export function fitsAsDrawn(context: DrawingContext, shape: CanvasShapeModel): boolean {
  if (shape.width <= 0 || shape.height <= 0) return true;
  const scale = drawnFontScale(context, shape, shape);
  const { height, partedWords } = setAtScale(context, shape, shape.width, scale);
  return height <= shape.height && partedWords === 0;
}

/** What the shape's text takes up in a width, and what that does to its words. */
export function setAtScale(
  context: DrawingContext,
  shape: CanvasShapeModel,
  width: number,
  scale: number,
): TextMeasure {
  const { height, lines } = layoutAtScale(context, shape, width, scale);
  return { height, partedWords: partedWords(lines) };
}

/** The shape's text set into a width, plain or rich. */
export function layoutAtScale(
  context: DrawingContext,
  shape: CanvasShapeModel,
  width: number,
  scale: number,
): TextLayout | RichTextLayout {
  const runs = RichText.displayRuns(shape);
  return runs
    ? layoutRich(context, runs, shape, scale, width)
    : layout(context, displayText(shape), textStyle(shape, scale), width);
}
