import type { CanvasShapeModel } from "../document/shapes/CanvasShapeModel.ts";

/** The height of a text shape's lines, set in its width. */
export type MeasureTextHeight = (shape: CanvasShapeModel) => number;
