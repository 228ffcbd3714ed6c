import type { ResizeEdge } from "#domain/canvas/ResizeGeometry.ts";
import type { Offset } from "#domain/core/geometry.ts";
import type { Editing } from "./editing.ts";
import type { EditorSelection } from "./EditorData.ts";
import { CropPanGesture } from "./gestures/CropPanGesture.ts";
import type { GestureStep } from "./gestures/Gesture.ts";
import { MoveGesture } from "./gestures/MoveGesture.ts";
import { ResizeGesture } from "./gestures/ResizeGesture.ts";
import { RotateGesture } from "./gestures/RotateGesture.ts";
import { shownRow } from "./shownShapes.ts";

type ActiveGesture = MoveGesture | CropPanGesture | ResizeGesture | RotateGesture;

/** Moves, sizes and turns shapes with the pointer. The document changes once, when a gesture ends. */
export function createGestureActions(editing: Editing) {
  const { get, set, select, apply } = editing;
  let active: ActiveGesture | undefined;
  /** For a drag that leaves copies behind. */
  let takeCopiesBack: (() => void) | undefined;

  function targetOf(rowId: string, shapeId: string) {
    get().commitPendingEdits();
    const shown = shownRow(get().document, rowId);
    const shape = shown?.shapes.find(({ id }) => id === shapeId);
    if (!shown || !shape || shape.isLocked) return undefined;
    const { shapes } = shown;
    const { templateWidth, templateHeight, templates } = shown.row;
    const row = { templateWidth, templateHeight, templateCount: templates.length };
    const { croppingShapeId, pictureSize } = get();
    const cropImageSize = croppingShapeId === shapeId ? pictureSize(shape) : undefined;
    return { start: { rowId, row, shape }, shapes, cropImageSize };
  }

  function begin(gesture: ActiveGesture): true {
    active = gesture;
    const { kind, rowId } = gesture;
    set({ gesture: { kind, rowId, preview: new Map(), guides: [] } });
    return true;
  }

  function advance(next: ActiveGesture): void {
    const before = active;
    if (next === before) return;
    active = next;
    const { gesture } = get();
    if (!gesture) return;
    const preview =
      next.shown === before?.shown
        ? gesture.preview
        : new Map(next.shown.map((shape) => [shape.id, shape]));
    set({ gesture: { ...gesture, preview, guides: next.guides } });
  }

  function drop(): void {
    active = undefined;
    if (get().gesture) set({ gesture: undefined });
  }

  function pressShape(rowId: string, shapeId: string, toggle = false): { collapse: boolean } {
    const keepsGroup = !toggle && isGroupMember(get().selection, rowId, shapeId);
    if (keepsGroup) select(get().selection);
    else get().selectShape(rowId, shapeId, toggle);
    return { collapse: keepsGroup };
  }

  function beginDrag(rowId: string, shapeId: string, duplicate = false): boolean {
    const target = targetOf(rowId, shapeId);
    if (!target) return false;
    const { start, shapes, cropImageSize } = target;
    if (cropImageSize) return begin(CropPanGesture.begin(start, cropImageSize));
    const { selection } = get();
    const isGroup = isGroupMember(selection, rowId, shapeId);
    const selected = isGroup ? selection.shapeIds : new Set([shapeId]);
    const moving = shapes.filter(({ id, isLocked }) => selected.has(id) && !isLocked);
    const others = shapes.filter(({ id }) => !selected.has(id));
    takeCopiesBack = duplicate
      ? get().duplicateInPlace(rowId, new Set(moving.map(({ id }) => id)))
      : undefined;
    return begin(MoveGesture.begin(start, isGroup, moving, others));
  }

  function updateDrag(translation: Offset, threshold: number): void {
    if (active?.kind === "cropPan") advance(CropPanGesture.update(active, translation));
    if (active?.kind === "move") advance(MoveGesture.update(active, translation, threshold));
  }

  function beginResize(rowId: string, shapeId: string, edge: ResizeEdge): boolean {
    const target = targetOf(rowId, shapeId);
    if (!target) return false;
    const { start, shapes, cropImageSize } = target;
    const others = shapes.filter(({ id }) => id !== shapeId);
    return begin(ResizeGesture.begin(start, edge, others, cropImageSize));
  }

  function updateResize(translation: Offset, locksAspect: boolean, threshold: number): void {
    if (active?.kind !== "resize") return;
    advance(ResizeGesture.update(active, translation, locksAspect, threshold));
  }

  function beginRotate(rowId: string, shapeId: string): boolean {
    const target = targetOf(rowId, shapeId);
    return target ? begin(RotateGesture.begin(target.start)) : false;
  }

  function updateRotate(turn: number, snaps: boolean): void {
    if (active?.kind === "rotate") advance(RotateGesture.update(active, turn, snaps));
  }

  function endGesture(): void {
    const step = active && stepOf(active);
    active = undefined;
    // The preview goes last, or the shape would flash back to where it was.
    if (step) apply(step.actionName, step.edit);
    drop();
  }

  /** As if it had never begun. False when no gesture and no sweep was under way. */
  function cancelGesture(): boolean {
    const cancelled = active;
    drop();
    if (cancelled?.kind === "move") takeCopiesBack?.();
    return get().cancelMarquee() || cancelled !== undefined;
  }

  return {
    pressShape,
    beginDrag,
    updateDrag,
    beginResize,
    updateResize,
    beginRotate,
    updateRotate,
    endGesture,
    cancelGesture,
  };
}

function isGroupMember(selection: EditorSelection, rowId: string, shapeId: string): boolean {
  const { shapeIds } = selection;
  return selection.rowId === rowId && shapeIds.size > 1 && shapeIds.has(shapeId);
}

function stepOf(gesture: ActiveGesture): GestureStep | undefined {
  switch (gesture.kind) {
    case "move":
      return MoveGesture.step(gesture);
    case "cropPan":
      return CropPanGesture.step(gesture);
    case "resize":
      return ResizeGesture.step(gesture);
    case "rotate":
      return RotateGesture.step(gesture);
  }
}
