/**
 * Measures of text shapes outside a drawing, on one context that lives as long as the page. The
 * fonts must have been loaded. Where no context can be had, a text counts as fitting.
 */
import type { CanvasShapeModel } from "#domain/document/CanvasShapeModel.ts";
import type { TextAlign } from "#domain/document/records.ts";
import { renderCanvas } from "../fonts/renderCanvas.ts";
import { contentHeight, drawnFontScale, fitsAtScale, MIN_SHRINK_SCALE } from "./fitText.ts";
import { fontBox, layout } from "./layout.ts";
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

let measuringContext: CanvasRenderingContext2D | undefined;

export function measurer(): CanvasRenderingContext2D | undefined {
  measuringContext ??= renderCanvas().getContext("2d") ?? undefined;
  return measuringContext;
}

/** Whether every line stands inside the shape at a fraction of its font sizes. */
export function textFits(shape: CanvasShapeModel, fontScale: number): boolean {
  const context = measurer();
  return !context || fitsAtScale(context, shape, shape, fontScale);
}

/** Whether the shape, already resolved for its language, loses lines. */
export function textOverflows(shape: CanvasShapeModel): boolean {
  return !textFits(shape, shape.shrinkToFit ? MIN_SHRINK_SCALE : 1);
}

export function textContentHeight(shape: CanvasShapeModel): number {
  const context = measurer();
  return context ? contentHeight(context, shape, shape.width, 1) : 0;
}

export function textEditorStyle(shape: CanvasShapeModel): TextEditorStyle | undefined {
  const context = measurer();
  if (!context) return undefined;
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
  const context = measurer();
  if (!context) return 0;
  const font = `${fontWeight} ${fontSize}px system-ui`;
  let lineHeight = systemLineHeights.get(font);
  if (lineHeight === undefined) {
    context.font = font;
    const { ascent, descent } = fontBox(context, fontSize);
    lineHeight = ascent + descent;
    systemLineHeights.set(font, lineHeight);
  }
  return lineHeight;
}
