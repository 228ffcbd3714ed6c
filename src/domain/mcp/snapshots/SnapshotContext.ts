import type { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";

export interface SnapshotContext {
  /** Whether a text, as one language shows it, loses lines. */
  readonly overflows: (shape: CanvasShapeModel) => boolean;
  /** Whether it has letters that no font knows. */
  readonly lacksLetters: (shape: CanvasShapeModel) => boolean;
  /** Whether shapes tell what each language has of its own. */
  readonly includeTranslations: boolean;
}
