import type { CanvasShapeModel } from "../document/shapes/CanvasShapeModel.ts";

/** What a text takes up in the width of its shape. */
export interface TextMeasure {
  /** The height of its lines. */
  readonly height: number;
  /** How many words are too wide, and parted in the middle or from their mark. */
  readonly partedWords: number;
}

/**
 * Sets the text of a shape in its width, with all font sizes scaled. A smaller scale never makes it
 * higher, nor parts more words.
 */
export type MeasureText = (shape: CanvasShapeModel, fontScale?: number) => TextMeasure;
