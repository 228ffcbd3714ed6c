import { AlignmentService } from "#domain/canvas/AlignmentService.ts";
import { DocumentEditing } from "#domain/canvas/DocumentEditing.ts";
import { Reach } from "#domain/canvas/Reach.ts";
import type { Bounds } from "#domain/core/Bounds.ts";
import { deepEqual } from "#domain/core/deepEqual.ts";
import type { Offset } from "#domain/core/geometry.ts";
import { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import { shapesActionName } from "../shapesActionName.ts";
import {
  type Gesture,
  type GestureStart,
  type GestureStep,
  rowSize,
  shapeStep,
  UNCHANGED,
} from "./Gesture.ts";

/** Moves the pressed shape, or the selection of several that it belongs to. */
export interface MoveGesture extends Gesture {
  readonly kind: "move";
  readonly isGroup: boolean;
  readonly moving: readonly CanvasShapeModel[];
  readonly targets: readonly Bounds[];
  readonly offset: Offset;
}

export const MoveGesture = { begin, update, step };

function begin(
  start: GestureStart,
  isGroup: boolean,
  moving: readonly CanvasShapeModel[],
  others: readonly CanvasShapeModel[],
): MoveGesture {
  const targets = AlignmentService.makeSnapTargets(others);
  const offset = { dx: 0, dy: 0 };
  return { ...start, ...UNCHANGED, kind: "move", isGroup, moving, targets, offset };
}

function update(gesture: MoveGesture, translation: Offset, threshold: number): MoveGesture {
  const { shape, targets, row, moving } = gesture;
  // Only the pressed shape snaps; the others follow it.
  const snap = AlignmentService.computeSnap(shape, translation, targets, row, threshold);
  const offset = Reach.limited(rowSize(row), moving, snap.offset);
  const stops = {
    vertical: offset.dx !== snap.offset.dx,
    horizontal: offset.dy !== snap.offset.dy,
  };
  const guides = snap.guides.filter(({ axis }) => !stops[axis]);
  if (!deepEqual(offset, gesture.offset)) {
    const shown = moving.map((entry) => CanvasShapeModel.translated(entry, offset.dx, offset.dy));
    return { ...gesture, offset, shown, guides };
  }
  return deepEqual(guides, gesture.guides) ? gesture : { ...gesture, guides };
}

function step(gesture: MoveGesture): GestureStep | undefined {
  const { rowId, localeCode, isGroup, moving, offset } = gesture;
  const { dx, dy } = offset;
  if (dx === 0 && dy === 0) return undefined;
  if (!isGroup) {
    return shapeStep(gesture, (current) => CanvasShapeModel.translated(current, dx, dy));
  }
  const ids = new Set(moving.map(({ id }) => id));
  return {
    actionName: shapesActionName("Move", ids.size),
    edit: (document) => DocumentEditing.moveShapes(document, rowId, ids, dx, dy, localeCode),
  };
}
