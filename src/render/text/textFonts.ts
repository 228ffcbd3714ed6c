import type { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import { RichText } from "#domain/text/RichText.ts";
import { displayText, runFont, textStyle } from "./textStyle.ts";

/** A text and the font that sets it. */
export interface FontUse {
  readonly font: string;
  readonly text: string;
  /** The stored font name that was asked for. */
  readonly fontName?: string;
}

/** The fonts that a text shape draws in, each with the very characters it will set. */
export function textFonts(shape: CanvasShapeModel): FontUse[] {
  const runs = RichText.displayRuns(shape);
  if (!runs) {
    return [{ font: textStyle(shape).font, text: displayText(shape), fontName: shape.fontName }];
  }
  return runs.map((run) => ({
    font: runFont(run, shape),
    text: run.text,
    fontName: run.fontName ?? shape.fontName,
  }));
}
