import type { SnapGuide, SnapRow } from "#domain/canvas/AlignmentService.ts";
import { DocumentEditing } from "#domain/canvas/DocumentEditing.ts";
import { Reach } from "#domain/canvas/Reach.ts";
import type { Size } from "#domain/core/geometry.ts";
import type { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import type { Edit } from "#domain/document/UndoHistory.ts";

/** Where a gesture of the pointer starts. Every update computes from here. */
export interface GestureStart {
  readonly rowId: string;
  /** The language that showed when the gesture began, to which its change belongs. */
  readonly localeCode: string;
  readonly row: SnapRow;
  /** The pressed shape, as it was shown. */
  readonly shape: CanvasShapeModel;
}

/** A gesture under way. An update that changes nothing gives the same record. */
export interface Gesture extends GestureStart {
  /** What it has made of the shapes that it changes; none before it first changes any. */
  readonly shown: readonly CanvasShapeModel[];
  readonly guides: readonly SnapGuide[];
}

/** The undo step that a gesture ends in. */
export interface GestureStep {
  readonly actionName: string;
  readonly edit: Edit;
}

/** Whether the pressed shape, as the gesture would make it, could still be caught. */
export function staysInReach({ row, shape }: GestureStart, changed: CanvasShapeModel): boolean {
  const area = rowSize(row);
  return Reach.has(area, changed) || !Reach.has(area, shape);
}

export function rowSize({ templateWidth, templateHeight, templateCount }: SnapRow): Size {
  return { width: templateWidth * templateCount, height: templateHeight };
}

export const UNCHANGED: Pick<Gesture, "shown" | "guides"> = { shown: [], guides: [] };

/** A step that changes the pressed shape, as it is by then. */
export function shapeStep(
  { rowId, shape, localeCode }: GestureStart,
  change: (current: CanvasShapeModel) => CanvasShapeModel,
): GestureStep {
  return {
    actionName: "Edit Shape",
    edit: (document) => DocumentEditing.updateShape(document, rowId, shape.id, change, localeCode),
  };
}
