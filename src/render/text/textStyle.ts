/** How a text shape sets its letters: fonts, spacing and alignment at a scale of its font size. */
import { clamp } from "#domain/core/numbers.ts";
import { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import type { TextAlign } from "#domain/document/shapes/textAligns.ts";
import { RichText } from "#domain/text/RichText.ts";
import type { RichTextRun } from "#domain/text/RichTextRun.ts";
import { inCapitals } from "#domain/text/textLanguage.ts";
import type { DrawingContext } from "../DrawingContext.ts";
import { fontFamilyList } from "../fonts/fontFamilyList.ts";

export interface TextDrawStyle {
  /** The font as a drawing context takes it. */
  readonly font: string;
  readonly fontSize: number;
  readonly letterSpacing: number;
  readonly lineHeightMultiple: number;
  /** Added to every line; 0 wherever the shape has a line height multiple. */
  readonly lineSpacing: number;
  readonly align: TextAlign;
}

const DEFAULT_WEIGHT = 700;

export function textStyle(shape: CanvasShapeModel, scale = 1): TextDrawStyle {
  const fontSize = CanvasShapeModel.resolvedFontSize(shape) * scale;
  const weight = clamp(shape.fontWeight ?? DEFAULT_WEIGHT, 1, 1000);
  return {
    font: fontShorthand(shape.italic === true, weight, fontSize, shape.fontName),
    fontSize,
    letterSpacing: (shape.letterSpacing ?? 0) * scale,
    lineHeightMultiple: shape.lineHeightMultiple ?? 1,
    lineSpacing: shape.lineHeightMultiple === undefined ? (shape.lineSpacing ?? 0) * scale : 0,
    align: shape.textAlign ?? "center",
  };
}

/** The font of a rich-text run. The weight is the run's own; the shape's plays no part. */
export function runFont(run: RichTextRun, shape: CanvasShapeModel, scale = 1): string {
  return fontShorthand(
    RichText.isItalic(run),
    RichText.weight(run),
    runFontSize(run, shape) * scale,
    run.fontName ?? shape.fontName,
  );
}

export function runFontSize(run: RichTextRun, shape: CanvasShapeModel): number {
  return run.fontSize ?? CanvasShapeModel.resolvedFontSize(shape);
}

function fontShorthand(
  italic: boolean,
  weight: number,
  fontSize: number,
  fontName: string | undefined,
): string {
  return `${italic ? "italic " : ""}${weight} ${fontSize}px ${fontFamilyList(fontName)}`;
}

/** The characters that a plain text shape shows. */
export function displayText(shape: CanvasShapeModel): string {
  const text = shape.text ?? "";
  return shape.uppercase ? inCapitals(text, shape.language) : text;
}

export function applyFont(
  context: DrawingContext,
  style: Pick<TextDrawStyle, "font" | "letterSpacing">,
): void {
  context.font = style.font;
  applySpacing(context, style.letterSpacing);
}

/**
 * What holds for every run, whatever its font: the spacing of the shape, and letters that stand
 * where the font has them, not where the user's screen would move them.
 */
export function applySpacing(context: DrawingContext, letterSpacing: number): void {
  context.letterSpacing = `${letterSpacing}px`;
  context.textBaseline = "alphabetic";
  context.textRendering = "geometricPrecision";
}
