/** Paints the text of a shape into its box, from (0, 0) to the box's size. */
import type { Size } from "#domain/core/geometry.ts";
import { CodableColor } from "#domain/document/fills/CodableColor.ts";
import type { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import type { TextAlign } from "#domain/document/shapes/textAligns.ts";
import { verticalOffset } from "#domain/text/verticalOffset.ts";
import type { DrawingContext } from "../DrawingContext.ts";
import { letterFormsLanguage } from "./letterFormsLanguage.ts";
import { setText } from "./setText.ts";
import type { SetLine, TextPiece } from "./setText.ts";
import { applySpacing, textStyle } from "./textStyle.ts";

/** One pass over the glyphs. */
export type TextPaint =
  | {
      readonly kind: "fill";
      readonly style: string | CanvasGradient;
      /** Whether runs with a colour of their own keep it. */
      readonly runColors: boolean;
    }
  | {
      readonly kind: "stroke";
      readonly style: string | CanvasGradient;
      /** How far the outline shows outside the glyphs. */
      readonly width: number;
    };

export function paintText(
  context: DrawingContext,
  shape: CanvasShapeModel,
  size: Size,
  localeCode: string,
  paints: readonly TextPaint[],
): void {
  const { letterSpacing, height, lines } = setText(context, shape, size);
  const top = verticalOffset(size.height, height, shape.textVerticalAlign);
  const { align } = textStyle(shape);

  context.save();
  // Not earlier: browsers forget it at each `save`.
  context.lang = letterFormsLanguage(localeCode);
  applySpacing(context, letterSpacing);
  context.textAlign = "left";
  context.lineJoin = "round";
  for (const line of lines) {
    const left = horizontalOffset(size.width, line.width, align);
    for (const paint of paints) paintLine(context, line, left, top + line.baseline, paint);
  }
  context.restore();
}

function horizontalOffset(boxWidth: number, lineWidth: number, align: TextAlign): number {
  if (align === "left") return 0;
  return align === "right" ? boxWidth - lineWidth : (boxWidth - lineWidth) / 2;
}

function paintLine(
  context: DrawingContext,
  line: SetLine,
  left: number,
  baseline: number,
  paint: TextPaint,
): void {
  let x = left;
  for (const piece of line.pieces) {
    context.font = piece.font;
    context.direction = piece.direction;
    if (paint.kind === "stroke") {
      context.strokeStyle = paint.style;
      context.lineWidth = 2 * paint.width;
      context.strokeText(piece.text, x, baseline);
    } else {
      const ownColor = paint.runColors ? piece.run?.color : undefined;
      context.fillStyle = ownColor ? CodableColor.css(ownColor) : paint.style;
      context.fillText(piece.text, x, baseline);
      paintDecorations(context, piece, x, baseline);
    }
    x += piece.width;
  }
}

/** Underline and strikethrough, in the fill of the glyphs. */
function paintDecorations(
  context: DrawingContext,
  { run, fontSize, width }: TextPiece,
  x: number,
  baseline: number,
): void {
  const thickness = Math.max(1, fontSize / 14);
  if (run?.underline) context.fillRect(x, baseline + 0.11 * fontSize, width, thickness);
  if (run?.strikethrough) context.fillRect(x, baseline - 0.28 * fontSize, width, thickness);
}
