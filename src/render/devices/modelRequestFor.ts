import { CanvasShapeModelDevice } from "#domain/deviceFrames/CanvasShapeModelDevice.ts";
import type { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import type { DeviceModelRequest } from "../devices3d/DeviceModelRequest.ts";
import { DeviceModelSnapshot } from "../devices3d/DeviceModelSnapshot.ts";

/** How a drawing shows the devices of a row. */
export interface DeviceView {
  /** Pixels to a model unit. */
  readonly scale: number;
  /** Whether 3D devices are drawn at the resolution of files. */
  readonly isExport: boolean;
}

/** The picture that a device needs for a drawing; none where its frame has no 3D model. */
export function modelRequestFor(
  shape: CanvasShapeModel,
  { scale, isExport }: DeviceView,
): DeviceModelRequest | undefined {
  const frame = CanvasShapeModelDevice.resolvedDeviceFrame(shape);
  if (!frame?.modelSpec) return undefined;
  return {
    shapeId: shape.id,
    frameId: frame.id,
    modelSpec: frame.modelSpec,
    isLandscape: frame.isLandscape,
    isExport,
    pixelSize: DeviceModelSnapshot.pixelSize(shape.width * scale, shape.height * scale, isExport),
    screenshotFileName: shape.screenshotFileName,
    pitch: CanvasShapeModelDevice.resolvedDevicePitch(shape),
    yaw: CanvasShapeModelDevice.resolvedDeviceYaw(shape),
    material: shape.deviceBodyMaterial ?? {},
    lighting: shape.deviceLighting ?? {},
    bodyColor: CanvasShapeModelDevice.resolvedDeviceBodyColor(shape),
  };
}
