import { deepEqual } from "#domain/core/deepEqual.ts";
import type { Offset, Size } from "#domain/core/geometry.ts";
import { ImageCrop } from "#domain/document/shapes/ImageCrop.ts";
import {
  type Gesture,
  type GestureStart,
  type GestureStep,
  shapeStep,
  UNCHANGED,
} from "./Gesture.ts";

/** Moves the picture inside the frame of the shape that is being cropped. */
export interface CropPanGesture extends Gesture {
  readonly kind: "cropPan";
  readonly imageSize: Size;
  readonly crop: ImageCrop;
}

export const CropPanGesture = { begin, update, step };

function begin(start: GestureStart, imageSize: Size): CropPanGesture {
  const crop = start.shape.imageCrop ?? ImageCrop.identity;
  return { ...start, ...UNCHANGED, kind: "cropPan", imageSize, crop };
}

function update(gesture: CropPanGesture, { dx, dy }: Offset): CropPanGesture {
  const { shape, imageSize } = gesture;
  const base = shape.imageCrop ?? ImageCrop.identity;
  const crop = ImageCrop.panned(base, { x: dx, y: dy }, shape.rotation, shape, imageSize);
  if (deepEqual(crop, gesture.crop)) return gesture;
  return { ...gesture, crop, shown: [{ ...shape, imageCrop: crop }] };
}

function step(gesture: CropPanGesture): GestureStep {
  const imageCrop = ImageCrop.stored(gesture.crop);
  return shapeStep(gesture, (current) => ({ ...current, imageCrop }));
}
