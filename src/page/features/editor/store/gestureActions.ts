/*
 * Turns pointer input into a preview in the store and, at the end, into one undo step. A begin
 * call commits pending edits, builds a gesture from the shapes shown and puts an empty preview in
 * the store. Updates replace the gesture with its next state and show that, and the end applies
 * its step to the document. Only one gesture is held at a time, in `underway`; without one,
 * updates do nothing. When the document changes meanwhile, `followGesture` builds the gesture anew
 * and replays the last update.
 */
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

/**
 * What a gesture is built from. It is put together again at each restart, so it holds the shapes
 * of that moment.
 */
interface Target {
  readonly start: GestureStart;
  /** All that the row showed when the gesture began. */
  readonly shapes: readonly CanvasShapeModel[];
  /**
   * Set only for the shape being cropped, once its picture's size is known; it makes a drag pan
   * the picture instead of moving the shape.
   */
  readonly cropImageSize: Size | undefined;
}

/** What the pointer is doing. */
interface Underway {
  active: ActiveGesture;
  /** The gesture from its start, with the shapes as they are now. */
  readonly restart: () => ActiveGesture | undefined;
  /** What the pointer did last. */
  replay?: () => void;
  /** Present in a drag that leaves copies behind. */
  takeCopiesBack?: () => void;
}

/** Moves, sizes and turns shapes with the pointer. The document changes once, when a gesture ends. */
export function createGestureActions(editing: Editing) {
  const { get, set, select, apply } = editing;
  let underway: Underway | undefined;

  /** False when there is no such shape to take hold of. */
  function begin(rowId: string, shapeId: string, make: (target: Target) => ActiveGesture): boolean {
    // First, so that the gesture starts from the committed shapes and earlier edits keep a step of
    // their own.
    get().commitPendingEdits();
    const { document, croppingShapeId } = get();
    // Fixed for the whole gesture, even if the user switches to another language during it.
    const { activeLocaleCode: localeCode } = ProjectData.resolvedLocaleState(document);
    // The ids from the start: shapes added later, such as copies made by the drag itself, don't
    // take part after a restart.
    const known = new Set(ProjectData.row(document, rowId)?.shapes.map(({ id }) => id));
    const isCropping = croppingShapeId === shapeId;
    const restart = () => {
      // A gesture can't go on in a language that has been removed.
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
    const active = restart();
    if (!active) return drop();
    underway = { active, restart };
    showStart(active);
    return true;
  }

  function showStart({ kind, rowId }: ActiveGesture): void {
    set({ gesture: { kind, rowId, preview: new Map(), guides: [] } });
  }

  /** The pointer goes on with what a key, an agent or a file has made of the shapes meanwhile. */
  function followGesture(): void {
    if (!underway) return;
    const { active, restart, replay } = underway;
    const restarted = restart();
    // Differs when the shape is gone or locked, and also when a crop pan comes back as a move
    // because the picture's size is no longer known.
    if (restarted?.kind !== active.kind) {
      drop();
      return;
    }
    // Before the replay, which steps on from `underway.active`.
    underway.active = restarted;
    showStart(restarted);
    replay?.();
  }

  /** Goes on with the pointer, and does so again once something has changed the shapes. */
  function advance(step: (active: ActiveGesture) => ActiveGesture): void {
    if (!underway) return;
    // Only the last update is kept. Its values count from the start of the gesture, so after pulls
    // of 30 and 40 replaying 40 is enough.
    underway.replay = () => advance(step);
    const before = underway.active;
    const next = step(before);
    underway.active = next;
    const { gesture } = get();
    // An update that doesn't fit the kind of gesture returns the same object and ends here.
    if (!gesture || next === before) return;
    const preview =
      next.shown === before.shown
        ? gesture.preview
        : new Map(next.shown.map((shape) => [shape.id, shape]));
    set({ gesture: { ...gesture, preview, guides: next.guides } });
  }

  /** False: nothing is under way any more. */
  function drop(): false {
    // Cleared before the store changes, so that a `followGesture` called from there finds nothing
    // to restart.
    underway = undefined;
    if (get().gesture) set({ gesture: undefined });
    return false;
  }

  function pressShape(rowId: string, shapeId: string, toggle = false): { collapse: boolean } {
    // Pressing one of several selected shapes keeps them all selected, so that they can be dragged
    // together. `collapse` tells the caller that this was the case.
    const keepsGroup = !toggle && isGroupMember(get().selection, rowId, shapeId);
    if (keepsGroup) select(get().selection);
    else get().selectShape(rowId, shapeId, toggle);
    return { collapse: keepsGroup };
  }

  function beginDrag(rowId: string, shapeId: string, duplicate = false): boolean {
    const { selection } = get();
    const isGroup = isGroupMember(selection, rowId, shapeId);
    // With "a" and "b" selected, dragging "a" moves both, but dragging "c" moves "c" alone.
    const selected = isGroup ? selection.shapeIds : new Set([shapeId]);
    const hasBegun = begin(rowId, shapeId, ({ start, shapes, cropImageSize }) => {
      if (cropImageSize) return CropPanGesture.begin(start, cropImageSize);
      const moving = shapes.filter(({ id, isLocked }) => selected.has(id) && !isLocked);
      const others = shapes.filter(({ id }) => !selected.has(id));
      return MoveGesture.begin(start, isGroup, moving, others);
    });
    // Copies are made only once a move is under way, so a locked shape or a crop pan leaves none.
    if (duplicate && underway?.active.kind === "move") {
      const ids = new Set(underway.active.moving.map(({ id }) => id));
      underway.takeCopiesBack = get().duplicateInPlace(rowId, ids);
    }
    return hasBegun;
  }

  function updateDrag(translation: Offset, threshold: number): void {
    advance((active) => {
      if (active.kind === "cropPan") return CropPanGesture.update(active, translation);
      return active.kind === "move" ? MoveGesture.update(active, translation, threshold) : active;
    });
  }

  function beginResize(rowId: string, shapeId: string, edge: ResizeEdge): boolean {
    return begin(rowId, shapeId, ({ start, shapes, cropImageSize }) => {
      const others = shapes.filter(({ id }) => id !== shapeId);
      return ResizeGesture.begin(start, edge, others, cropImageSize);
    });
  }

  function updateResize(translation: Offset, locksAspect: boolean, threshold: number): void {
    advance((active) =>
      active.kind === "resize"
        ? ResizeGesture.update(active, translation, locksAspect, threshold)
        : active,
    );
  }

  function beginRotate(rowId: string, shapeId: string): boolean {
    return begin(rowId, shapeId, ({ start }) => RotateGesture.begin(start));
  }

  function updateRotate(turn: number, snaps: boolean): void {
    advance((active) =>
      active.kind === "rotate" ? RotateGesture.update(active, turn, snaps) : active,
    );
  }

  function endGesture(): void {
    const step = underway && stepOf(underway.active);
    // Before `apply` changes the document, or following that change would start the gesture again
    // from shapes that have already moved.
    underway = undefined;
    // The preview goes last, or the shape would flash back to where it was.
    if (step) apply(step.actionName, step.edit);
    drop();
  }

  /** Ends it as if it had never begun. False when no gesture and no sweep was under way. */
  function cancelGesture(): boolean {
    // Kept here because `drop` clears it, and the copies are taken back only when no gesture is
    // left to follow that change.
    const cancelled = underway;
    drop();
    cancelled?.takeCopiesBack?.();
    // `cancelMarquee` stands first so that it runs even when a gesture was cancelled.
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
  // A single selected shape is no group.
  return selection.rowId === rowId && shapeIds.size > 1 && shapeIds.has(shapeId);
}

/**
 * Gives `undefined` when the gesture has nothing to record, and `endGesture` then leaves the
 * document alone.
 */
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
