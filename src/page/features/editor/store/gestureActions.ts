import { AlignmentService, type SnapRow } from "#domain/canvas/AlignmentService.ts";
import { DocumentEditing } from "#domain/canvas/DocumentEditing.ts";
import { type ResizeEdge, ResizeGeometry } from "#domain/canvas/ResizeGeometry.ts";
import { RotateGeometry } from "#domain/canvas/RotateGeometry.ts";
import type { Bounds } from "#domain/core/Bounds.ts";
import { deepEqual } from "#domain/core/deepEqual.ts";
import type { Offset, Rect, Size } from "#domain/core/geometry.ts";
import { CanvasShapeModel } from "#domain/document/CanvasShapeModel.ts";
import { ImageCrop } from "#domain/document/ImageCrop.ts";
import type { Editing } from "./editing.ts";
import type { EditorSelection, ShapeGesture } from "./EditorData.ts";
import { shapesActionName } from "./shapesActionName.ts";
import { shownRow } from "./shownShapes.ts";

/** What a gesture starts from, and what it has come to. Every update computes from the start. */
interface Started {
  readonly rowId: string;
  readonly row: SnapRow;
  readonly shape: CanvasShapeModel;
}
interface Move extends Started {
  readonly kind: "move";
  /** The press acted on a selection of several shapes. */
  readonly isGroup: boolean;
  readonly moving: readonly CanvasShapeModel[];
  readonly targets: readonly Bounds[];
  readonly offset: Offset;
}
interface CropPan extends Started {
  readonly kind: "cropPan";
  readonly imageSize: Size;
  readonly crop: ImageCrop;
}
interface Resize extends Started {
  readonly kind: "resize";
  readonly edge: ResizeEdge;
  readonly targets: readonly Bounds[];
  readonly frame: Rect;
  /** Present while the frame is a window over an unmoving picture. */
  readonly cropImageSize: Size | undefined;
  readonly imageCrop?: ImageCrop;
}
interface Rotate extends Started {
  readonly kind: "rotate";
  readonly delta: number;
}
type ActiveGesture = Move | CropPan | Resize | Rotate;

const NOTHING_WAITING: ShapeGesture["preview"] = new Map();

/** Moves, sizes and turns shapes with the pointer. The document changes once, when a gesture ends. */
export function createGestureActions(editing: Editing) {
  const { get, set, host } = editing;
  let active: ActiveGesture | undefined;
  /** What ended gestures show while their edits wait behind files. */
  let waiting: ShapeGesture["preview"] = NOTHING_WAITING;

  function targetOf(rowId: string, shapeId: string) {
    get().commitPendingEdits();
    const shown = shownRow(get().document, rowId);
    const shapes = shown?.shapes.map((shape) => waiting.get(shape.id) ?? shape) ?? [];
    const shape = shapes.find(({ id }) => id === shapeId);
    if (!shown || !shape || shape.isLocked) return undefined;
    const { templateWidth, templateHeight, templates } = shown.row;
    const row = { templateWidth, templateHeight, templateCount: templates.length };
    return { started: { rowId, row, shape }, shapes };
  }

  function start(gesture: ActiveGesture): true {
    active = gesture;
    const { kind, rowId } = gesture;
    set({ gesture: { kind, rowId, preview: waiting, guides: [] } });
    return true;
  }

  function showPreview(
    shapes: readonly CanvasShapeModel[],
    guides: ShapeGesture["guides"] = [],
  ): void {
    const { gesture } = get();
    if (!gesture) return;
    const preview = new Map([...waiting, ...shapes.map((shape) => [shape.id, shape] as const)]);
    set({ gesture: { ...gesture, preview, guides } });
  }

  /** Ended gestures whose edits still wait stay in view. */
  function drop(): void {
    active = undefined;
    if (waiting.size > 0) showPreview([]);
    else if (get().gesture) set({ gesture: undefined });
  }

  /** The size of an image shape's picture, once it is decoded. */
  function pictureSize(shape: CanvasShapeModel): Size | undefined {
    const fileName = CanvasShapeModel.croppablePicture(shape);
    return fileName === undefined ? undefined : host.imageSize(fileName);
  }

  const cropPictureSize = (shape: CanvasShapeModel): Size | undefined =>
    get().croppingShapeId === shape.id ? pictureSize(shape) : undefined;

  function pressShape(rowId: string, shapeId: string, toggle = false): { collapse: boolean } {
    const keepsGroup = !toggle && isGroupMember(get().selection, rowId, shapeId);
    if (!keepsGroup) get().selectShape(rowId, shapeId, toggle);
    return { collapse: keepsGroup };
  }

  function beginDrag(rowId: string, shapeId: string, duplicate = false): boolean {
    const target = targetOf(rowId, shapeId);
    if (!target) return false;
    const { started, shapes } = target;
    const { shape } = started;
    const imageSize = cropPictureSize(shape);
    if (imageSize) {
      const crop = shape.imageCrop ?? ImageCrop.identity;
      return start({ ...started, kind: "cropPan", imageSize, crop });
    }
    const { selection } = get();
    const isGroup = isGroupMember(selection, rowId, shapeId);
    const selected = isGroup ? selection.shapeIds : new Set([shapeId]);
    const moving = shapes.filter(({ id, isLocked }) => selected.has(id) && !isLocked);
    if (duplicate) get().duplicateInPlace(rowId, new Set(moving.map(({ id }) => id)));
    const others = shapes.filter(({ id }) => !selected.has(id));
    const targets = AlignmentService.makeSnapTargets(others);
    const offset = { dx: 0, dy: 0 };
    return start({ ...started, kind: "move", isGroup, moving, targets, offset });
  }

  function updateDrag(translation: Offset, threshold: number): void {
    const { gesture } = get();
    if (!active || !gesture) return;
    if (active.kind === "cropPan") {
      const { shape, imageSize } = active;
      const base = shape.imageCrop ?? ImageCrop.identity;
      const travel = { x: translation.dx, y: translation.dy };
      const crop = ImageCrop.panned(base, travel, shape.rotation, shape, imageSize);
      if (deepEqual(crop, active.crop)) return;
      active = { ...active, crop };
      showPreview([{ ...shape, imageCrop: crop }]);
    } else if (active.kind === "move") {
      const { shape, targets, row, moving } = active;
      // Only the pressed shape snaps; the others follow it.
      const snap = AlignmentService.computeSnap(shape, translation, targets, row, threshold);
      if (!deepEqual(snap.offset, active.offset)) {
        const { dx, dy } = snap.offset;
        active = { ...active, offset: snap.offset };
        showPreview(
          moving.map((entry) => CanvasShapeModel.translated(entry, dx, dy)),
          snap.guides,
        );
      } else if (!deepEqual(snap.guides, gesture.guides)) {
        set({ gesture: { ...gesture, guides: snap.guides } });
      }
    }
  }

  function beginResize(rowId: string, shapeId: string, edge: ResizeEdge): boolean {
    const target = targetOf(rowId, shapeId);
    if (!target) return false;
    const { started, shapes } = target;
    const { shape } = started;
    const others = shapes.filter(({ id }) => id !== shapeId);
    return start({
      ...started,
      kind: "resize",
      edge,
      targets: AlignmentService.makeSnapTargets(others),
      frame: frameOf(shape),
      cropImageSize: cropPictureSize(shape),
    });
  }

  function updateResize(translation: Offset, locksAspect: boolean, threshold: number): void {
    const { gesture } = get();
    if (active?.kind !== "resize" || !gesture) return;
    const { shape, edge, targets, row, cropImageSize } = active;
    if (cropImageSize) {
      const free = ResizeGeometry.resize(shape, edge, translation, false);
      const window = ResizeGeometry.cropResize(free, shape, edge, cropImageSize);
      if (deepEqual(window.frame, active.frame)) return;
      active = { ...active, ...window };
      showPreview([{ ...shape, ...window.frame, imageCrop: window.imageCrop }]);
      return;
    }
    const locks = locksAspect || CanvasShapeModel.locksAspectRatioOnResize(shape);
    const resized = ResizeGeometry.snappedResize(
      shape,
      edge,
      translation,
      locks,
      (frame, sideX, sideY) =>
        AlignmentService.computeResizeSnap(frame, sideX, sideY, targets, row, threshold),
    );
    if (deepEqual(resized.frame, active.frame) && deepEqual(resized.guides, gesture.guides)) return;
    active = { ...active, frame: resized.frame };
    showPreview([{ ...shape, ...resized.frame }], resized.guides);
  }

  function beginRotate(rowId: string, shapeId: string): boolean {
    const target = targetOf(rowId, shapeId);
    return target ? start({ ...target.started, kind: "rotate", delta: 0 }) : false;
  }

  function updateRotate(turn: number, snaps: boolean): void {
    if (active?.kind !== "rotate") return;
    const { shape } = active;
    const delta = snaps ? RotateGeometry.snappedDelta(shape.rotation, turn) : turn;
    if (delta === active.delta) return;
    active = { ...active, delta };
    showPreview([turned(shape, delta)]);
  }

  function endGesture(): void {
    const ended = active;
    if (!ended) return drop();
    active = undefined;
    // The preview stays until the commit ran, or the shape would flash back to where it was.
    const shown = get().gesture?.preview ?? NOTHING_WAITING;
    waiting = shown;
    commit(ended);
    editing.ordered(() => {
      if (waiting === shown) waiting = NOTHING_WAITING;
      if (!active) drop();
    });
    // While it waits for files, only the guides go.
    if (waiting === shown) showPreview([]);
  }

  function commit(ended: ActiveGesture): void {
    const { rowId, shape } = ended;
    const edit = (change: (current: CanvasShapeModel) => CanvasShapeModel) =>
      editing.apply("Edit Shape", (document) =>
        DocumentEditing.updateShape(document, rowId, shape.id, change),
      );
    switch (ended.kind) {
      case "move": {
        const { dx, dy } = ended.offset;
        if (dx === 0 && dy === 0) return;
        if (!ended.isGroup) return edit((current) => CanvasShapeModel.translated(current, dx, dy));
        const ids = new Set(ended.moving.map(({ id }) => id));
        return editing.apply(shapesActionName("Move", ids.size), (document) =>
          DocumentEditing.moveShapes(document, rowId, ids, dx, dy),
        );
      }
      case "resize": {
        const { frame, imageCrop } = ended;
        if (!ResizeGeometry.movedFrom(frame, shape)) return;
        return edit((current) => ({
          ...current,
          ...frame,
          ...(imageCrop ? { imageCrop: ImageCrop.stored(imageCrop) } : {}),
        }));
      }
      case "cropPan":
        return edit((current) => ({ ...current, imageCrop: ImageCrop.stored(ended.crop) }));
      case "rotate":
        if (ended.delta !== 0) edit((current) => turned(current, ended.delta));
    }
  }

  /** The pointer was lost: nothing is committed, and a sweep gives the earlier selection back. */
  function cancelGesture(): void {
    drop();
    get().cancelMarquee();
  }

  return {
    pictureSize,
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

function frameOf({ x, y, width, height }: Rect): Rect {
  return { x, y, width, height };
}

function turned(shape: CanvasShapeModel, degrees: number): CanvasShapeModel {
  return {
    ...shape,
    rotation: CanvasShapeModel.normalizedRotation(shape.rotation + degrees),
  };
}
