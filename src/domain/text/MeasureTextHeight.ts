import type { CanvasShapeModel } from "../document/shapes/CanvasShapeModel.ts";

/**
 * The height of a text shape's lines, set in its width with all font sizes scaled. A smaller scale
 * never makes them higher.
 */
export type MeasureTextHeight = (shape: CanvasShapeModel, fontScale?: number) => number;
