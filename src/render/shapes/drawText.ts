/*
 * Paints a text shape in two passes on one context: the plate first, because the glyphs go on top
 * of it, then the text through `paintText`, which takes a list of paints. Both passes work in the
 * shape's own axes, with the box starting at 0, 0. `platePadding` is shared with the code that
 * reckons how far a text's drawing reaches, so the two agree on the size of the plate.
 */
import type { Size } from "#domain/core/geometry.ts";
import { clamp } from "#domain/core/numbers.ts";
import { CodableColor } from "#domain/document/fills/CodableColor.ts";
import { Fill } from "#domain/document/fills/Fill.ts";
import type { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import type { DrawingContext } from "../DrawingContext.ts";
import { groundStyle } from "../paint/paintFill.ts";
import { inset } from "../paint/rects.ts";
import { roundedRectPath } from "../paint/roundedRectPath.ts";
import { paintText } from "../text/paintText.ts";
import type { TextPaint } from "../text/paintText.ts";

/** The plate, then the glyphs, an outline under their fill. */
export function drawText(
  context: DrawingContext,
  shape: CanvasShapeModel,
  size: Size,
  localeCode: string,
): void {
  drawTextPlate(context, shape, size);

  const textFill = Fill.ofShape(shape);
  const fill: TextPaint = {
    kind: "fill",
    style: groundStyle(context, textFill, size),
    runColors: textFill.style !== "gradient",
  };
  const outlineWidth = shape.outlineWidth ?? 0;
  if (shape.outlineColorData && outlineWidth > 0) {
    const style = CodableColor.css(shape.outlineColorData);
    paintText(context, shape, size, localeCode, [
      { kind: "stroke", style, width: outlineWidth },
      fill,
    ]);
  } else {
    paintText(context, shape, size, localeCode, [fill]);
  }
}

/** How far the plate behind a text reaches beyond its box. */
export function platePadding(shape: CanvasShapeModel): number {
  return shape.textBackgroundColorData ? Math.max(0, shape.textBackgroundPadding ?? 0) : 0;
}

function drawTextPlate(context: DrawingContext, shape: CanvasShapeModel, size: Size): void {
  if (!shape.textBackgroundColorData) return;
  // A box of 100 by 40 with a padding of 10 gives a plate of 120 by 60. Half its shorter side, 30,
  // then limits both the corner radius and the outline.
  const plate = inset({ x: 0, y: 0, ...size }, -platePadding(shape));
  const halfSide = Math.min(plate.width, plate.height) / 2;
  const radius = Math.min(shape.textBackgroundCornerRadius ?? 0, halfSide);
  const outlineWidth = shape.textBackgroundOutlineColorData
    ? clamp(shape.textBackgroundOutlineWidth ?? 0, 0, halfSide)
    : 0;

  // The radius shrinks with the inset: a corner of 9 inside an outline of 4 becomes 5, so the rim
  // keeps its width round the bend.
  const fillPlate = (color: CodableColor, amount: number) => {
    const { x, y, width, height } = inset(plate, amount);
    roundedRectPath(context, x, y, width, height, radius - amount);
    context.fillStyle = CodableColor.css(color);
    context.fill();
  };
  context.save();
  // Multiplied rather than set, so that an opacity already on the context still counts. The
  // restore below ends it before the glyphs are painted.
  context.globalAlpha *= shape.textBackgroundOpacity ?? 1;
  // The outline is a full plate in its own colour, of which the smaller plate painted next leaves
  // a rim uncovered.
  if (shape.textBackgroundOutlineColorData && outlineWidth > 0) {
    fillPlate(shape.textBackgroundOutlineColorData, 0);
  }
  fillPlate(shape.textBackgroundColorData, outlineWidth);
  context.restore();
}
