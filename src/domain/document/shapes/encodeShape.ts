import type { JsonRecord } from "#domain/core/json.ts";
import { CanvasShapeModelDevice } from "#domain/deviceFrames/CanvasShapeModelDevice.ts";
import { SHAPE } from "./shapeFields.ts";
import type { CanvasShapeModel } from "./CanvasShapeModel.ts";

/** The stored form of a shape. */
export function encodeShape(shape: CanvasShapeModel): JsonRecord {
  return SHAPE.encode(withDrawnAngles(shape));
}

/** A 3D device's angles are written at 0 too: absent ones read as those that its model starts with. */
function withDrawnAngles(shape: CanvasShapeModel): CanvasShapeModel {
  if (CanvasShapeModelDevice.supportsDeviceModelRotation(shape)) {
    const devicePitch = CanvasShapeModelDevice.resolvedDevicePitch(shape);
    return { ...shape, devicePitch, deviceYaw: CanvasShapeModelDevice.resolvedDeviceYaw(shape) };
  }
  const hasAngles = shape.devicePitch !== undefined || shape.deviceYaw !== undefined;
  return hasAngles ? { ...shape, devicePitch: undefined, deviceYaw: undefined } : shape;
}
