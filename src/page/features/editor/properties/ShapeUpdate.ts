import type { ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";
import type { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";

/**
 * How the controls of a panel change the shapes that they show. The edit runs on each shape as the
 * viewed language shows it at that moment. `continuous` marks the ticks of a drag, which make one
 * undo step together.
 */
export type ShapesUpdate = (
  edit: (shape: CanvasShapeModel) => CanvasShapeModel,
  continuous?: boolean,
) => void;

/** The same for a single shape, whose edits may also ask for its row. */
export type ShapeUpdate = (
  edit: (shape: CanvasShapeModel, row: ScreenshotRow) => CanvasShapeModel,
  continuous?: boolean,
) => void;
