import type { ResizeEdge } from "#domain/canvas/ResizeGeometry.ts";
import type { Offset, Size } from "#domain/core/geometry.ts";
import { ProjectData } from "#domain/document/ProjectData.ts";
import type { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import { LocaleEditing } from "#domain/localization/LocaleEditing.ts";
import type { Editing } from "./editing.ts";
import type { EditorSelection } from "./EditorData.ts";
import { CropPanGesture } from "./gestures/CropPanGesture.ts";
import type { GestureStart, GestureStep } from "./gestures/Gesture.ts";
import { MoveGesture } from "./gestures/MoveGesture.ts";
import { ResizeGesture } from "./gestures/ResizeGesture.ts";
import { RotateGesture } from "./gestures/RotateGesture.ts";
import { shownRow } from "./shownShapes.ts";

type ActiveGesture = MoveGesture | CropPanGesture | ResizeGesture | RotateGesture;

interface Target {
  readonly start: GestureStart;
  /** All that the row showed when the gesture began. */
  readonly shapes: readonly CanvasShapeModel[];
  readonly cropImageSize: Size | undefined;
}

/** Moves, sizes and turns shapes with the pointer. The document changes once, when a gesture ends. */
export function createGestureActions(editing: Editing) {
  const { get, set, select, apply } = editing;
  let active: ActiveGesture | undefined;
  /** The gesture from its start, with the shapes as they are now. */
  let restart: () => ActiveGesture | undefined;
  /** What the pointer did last. */
  let replay: (() => void) | undefined;
  /** Present in a drag that leaves copies behind. */
  let takeCopiesBack: (() => void) | undefined;

  /** False when there is no such shape to take hold of. */
  function begin(rowId: string, shapeId: string, make: (target: Target) => ActiveGesture): boolean {
    get().commitPendingEdits();
    const { document, croppingShapeId } = get();
    const { activeLocaleCode: localeCode } = ProjectData.resolvedLocaleState(document);
    const known = new Set(ProjectData.row(document, rowId)?.shapes.map(({ id }) => id));
    const isCropping = croppingShapeId === shapeId;
    restart = () => {
      if (!LocaleEditing.hasLocale(get().document, localeCode)) return undefined;
      const shown = shownRow(get().document, rowId, localeCode);
      const shape = shown?.shapes.find(({ id }) => id === shapeId);
      if (!shown || !shape || shape.isLocked) return undefined;
      const { templateWidth, templateHeight, templates } = shown.row;
      const row = { templateWidth, templateHeight, templateCount: templates.length };
      return make({
        start: { rowId, localeCode, row, shape },
        shapes: shown.shapes.filter(({ id }) => known.has(id)),
        cropImageSize: isCropping ? get().pictureSize(shape) : undefined,
      });
    };
    active = restart();
    replay = undefined;
    takeCopiesBack = undefined;
    if (!active) drop();
    else showStart(active);
    return active !== undefined;
  }

  function showStart({ kind, rowId }: ActiveGesture): void {
    set({ gesture: { kind, rowId, preview: new Map(), guides: [] } });
  }

  /** The pointer goes on with what a key, an agent or a file has made of the shapes meanwhile. */
  function followGesture(): void {
    if (!active) return;
    const { kind } = active;
    active = restart();
    if (active?.kind !== kind) return drop();
    showStart(active);
    replay?.();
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
    const { selection } = get();
    const isGroup = isGroupMember(selection, rowId, shapeId);
    const selected = isGroup ? selection.shapeIds : new Set([shapeId]);
    const hasBegun = begin(rowId, shapeId, ({ start, shapes, cropImageSize }) => {
      if (cropImageSize) return CropPanGesture.begin(start, cropImageSize);
      const moving = shapes.filter(({ id, isLocked }) => selected.has(id) && !isLocked);
      const others = shapes.filter(({ id }) => !selected.has(id));
      return MoveGesture.begin(start, isGroup, moving, others);
    });
    if (duplicate && active?.kind === "move") {
      const ids = new Set(active.moving.map(({ id }) => id));
      takeCopiesBack = get().duplicateInPlace(rowId, ids);
    }
    return hasBegun;
  }

  function updateDrag(translation: Offset, threshold: number): void {
    replay = () => updateDrag(translation, threshold);
    if (active?.kind === "cropPan") advance(CropPanGesture.update(active, translation));
    if (active?.kind === "move") advance(MoveGesture.update(active, translation, threshold));
  }

  function beginResize(rowId: string, shapeId: string, edge: ResizeEdge): boolean {
    return begin(rowId, shapeId, ({ start, shapes, cropImageSize }) => {
      const others = shapes.filter(({ id }) => id !== shapeId);
      return ResizeGesture.begin(start, edge, others, cropImageSize);
    });
  }

  function updateResize(translation: Offset, locksAspect: boolean, threshold: number): void {
    replay = () => updateResize(translation, locksAspect, threshold);
    if (active?.kind !== "resize") return;
    advance(ResizeGesture.update(active, translation, locksAspect, threshold));
  }

  function beginRotate(rowId: string, shapeId: string): boolean {
    return begin(rowId, shapeId, ({ start }) => RotateGesture.begin(start));
  }

  function updateRotate(turn: number, snaps: boolean): void {
    replay = () => updateRotate(turn, snaps);
    if (active?.kind === "rotate") advance(RotateGesture.update(active, turn, snaps));
  }

  function endGesture(): void {
    const step = active && stepOf(active);
    active = undefined;
    // The preview goes last, or the shape would flash back to where it was.
    if (step) apply(step.actionName, step.edit);
    drop();
  }

  /** Ends it as if it had never begun. False when no gesture and no sweep was under way. */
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
    followGesture,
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
