import { DeviceFrameCatalog } from "#domain/deviceFrames/DeviceFrameCatalog.ts";
import type { DeviceModelRequest } from "#render/devices3d/DeviceModelRequest.ts";

/** Asks for a grey device seen from the front, 150 pixels wide on the canvas unless told. */
export function modelRequest(
  frameId: string,
  changes: Partial<DeviceModelRequest> = {},
): DeviceModelRequest {
  const { modelSpec, isLandscape } = DeviceFrameCatalog.frame(frameId)!;
  return {
    shapeId: "A",
    frameId,
    modelSpec: modelSpec!,
    isLandscape,
    isExport: false,
    pixelSize: { width: 150, height: 300 },
    pitch: 0,
    yaw: 0,
    material: {},
    lighting: {},
    bodyColor: { red: 0.5, green: 0.5, blue: 0.5, opacity: 1 },
    ...changes,
  };
}
