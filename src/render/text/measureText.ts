/**
 * Measures of text shapes outside a drawing, on one context that lives as long as the page. The
 * fonts must have been loaded.
 */
import type { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import type { TextAlign } from "#domain/document/shapes/textAligns.ts";
import { type DrawingSurface, drawingSurface } from "../drawingSurface.ts";
import { contentHeight, drawnFontScale, fitsAtScale, MIN_SHRINK_SCALE } from "./fitText.ts";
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

/** Whether every line stands inside the shape at a fraction of its font sizes. */
export function textFits(shape: CanvasShapeModel, fontScale: number): boolean {
  return fitsAtScale(measurer(), shape, shape, fontScale);
}

/** Whether the shape, already resolved for its language, loses lines. */
export function textOverflows(shape: CanvasShapeModel): boolean {
  return !textFits(shape, shape.shrinkToFit ? MIN_SHRINK_SCALE : 1);
}

export function textContentHeight(shape: CanvasShapeModel, fontScale = 1): number {
  return contentHeight(measurer(), shape, shape.width, fontScale);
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
