import { AlignmentService } from "#domain/canvas/AlignmentService.ts";
import { type ResizeEdge, ResizeGeometry } from "#domain/canvas/ResizeGeometry.ts";
import type { Bounds } from "#domain/core/Bounds.ts";
import { deepEqual } from "#domain/core/deepEqual.ts";
import type { Offset, Rect, Size } from "#domain/core/geometry.ts";
import { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import { ImageCrop } from "#domain/document/shapes/ImageCrop.ts";
import {
  type Gesture,
  type GestureStart,
  type GestureStep,
  shapeStep,
  staysInReach,
  UNCHANGED,
} from "./Gesture.ts";

/** Sizes the pressed shape by one of its handles. */
export interface ResizeGesture extends Gesture {
  readonly kind: "resize";
  readonly edge: ResizeEdge;
  readonly targets: readonly Bounds[];
  readonly frame: Rect;
  /** Present while the frame is a window over an unmoving picture. */
  readonly cropImageSize: Size | undefined;
  readonly imageCrop?: ImageCrop;
}

export const ResizeGesture = { begin, update, step };

function begin(
  start: GestureStart,
  edge: ResizeEdge,
  others: readonly CanvasShapeModel[],
  cropImageSize: Size | undefined,
): ResizeGesture {
  const { x, y, width, height } = start.shape;
  return {
    ...start,
    ...UNCHANGED,
    kind: "resize",
    edge,
    targets: AlignmentService.makeSnapTargets(others),
    frame: { x, y, width, height },
    cropImageSize,
  };
}

function update(
  gesture: ResizeGesture,
  translation: Offset,
  locksAspect: boolean,
  threshold: number,
): ResizeGesture {
  const { shape, edge, targets, row, cropImageSize } = gesture;
  if (cropImageSize) {
    const free = ResizeGeometry.resize(shape, edge, translation, false);
    const window = ResizeGeometry.cropResize(free, shape, edge, cropImageSize);
    const { frame, imageCrop } = window;
    const shown = { ...shape, ...frame, imageCrop };
    if (deepEqual(frame, gesture.frame) || !staysInReach(gesture, shown)) return gesture;
    return { ...gesture, frame, imageCrop, shown: [shown] };
  }
  const { frame, guides } = ResizeGeometry.snappedResize(
    shape,
    edge,
    translation,
    locksAspect || CanvasShapeModel.locksAspectRatioOnResize(shape),
    (raw, sideX, sideY) =>
      AlignmentService.computeResizeSnap(raw, sideX, sideY, targets, row, threshold),
  );
  const shown = { ...shape, ...frame };
  const isSame = deepEqual(frame, gesture.frame) && deepEqual(guides, gesture.guides);
  if (isSame || !staysInReach(gesture, shown)) return gesture;
  return { ...gesture, frame, guides, shown: [shown] };
}

function step(gesture: ResizeGesture): GestureStep | undefined {
  const { shape, frame, imageCrop } = gesture;
  if (!ResizeGeometry.movedFrom(frame, shape)) return undefined;
  const crop = imageCrop ? { imageCrop: ImageCrop.stored(imageCrop) } : {};
  return shapeStep(gesture, (current) => ({ ...current, ...frame, ...crop }));
}
