/**
 * Measures of text shapes outside a drawing, on one context that lives as long as the page. The
 * fonts must have been loaded.
 */
import type { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import type { TextAlign } from "#domain/document/shapes/textAligns.ts";
import type { MeasureText } from "#domain/text/MeasureText.ts";
import { type DrawingSurface, drawingSurface } from "../drawingSurface.ts";
import { drawnFontScale, fitsAsDrawn, setAtScale } from "./fitText.ts";
import { fontBox } from "./fontBox.ts";
import { layout } from "./layout.ts";
import { textStyle } from "./textStyle.ts";

/** What the in-place editor needs to set a text as the drawing does. */
export interface TextEditorStyle {
  readonly fontScale: number;
  readonly font: string;
  readonly lineHeight: number;
  readonly letterSpacing: number;
  readonly textAlign: TextAlign;
  /** What the drawn text has above its first line box and below its last one. */
  readonly leading: number;
}

let measuringContext: DrawingSurface | undefined;

export function measurer(): DrawingSurface {
  return (measuringContext ??= drawingSurface(1, 1));
}

export const measureText: MeasureText = (shape, fontScale = 1) =>
  setAtScale(measurer(), shape, shape.width, fontScale);

export function textContentHeight(shape: CanvasShapeModel): number {
  return measureText(shape).height;
}

/** Whether the shape, already resolved for its language, loses lines or parts a word. */
export function textOverflows(shape: CanvasShapeModel): boolean {
  return !fitsAsDrawn(measurer(), shape);
}

export function textEditorStyle(shape: CanvasShapeModel): TextEditorStyle {
  const context = measurer();
  const fontScale = drawnFontScale(context, shape, shape);
  const style = textStyle(shape);
  const { lineHeight, height } = layout(context, "Hg", style, Infinity);
  return {
    fontScale,
    font: style.font,
    lineHeight,
    letterSpacing: style.letterSpacing,
    textAlign: style.align,
    leading: (height - lineHeight) / 2,
  };
}

const systemLineHeights = new Map<string, number>();

/** The natural line height of the interface font, from which a legacy line spacing counts. */
export function systemLineHeight(fontSize: number, fontWeight: number): number {
  const font = `${fontWeight} ${fontSize}px system-ui`;
  let lineHeight = systemLineHeights.get(font);
  if (lineHeight === undefined) {
    const context = measurer();
    context.font = font;
    const { ascent, descent } = fontBox(context, fontSize);
    lineHeight = ascent + descent;
    systemLineHeights.set(font, lineHeight);
  }
  return lineHeight;
}
