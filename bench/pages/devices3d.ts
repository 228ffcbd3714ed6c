import { DeviceFrameCatalog } from "#domain/deviceFrames/DeviceFrameCatalog.ts";
import { createModelSnapshots } from "#render/devices3d/createModelSnapshots.ts";

const DEVICES = 12;

export interface Devices3dMeasurement {
  readonly devices: number;
  readonly firstDraw: number;
  readonly secondDraw: number;
}

/** Draws a canvas full of 3D devices, each posed in its own way, and then draws it again. */
export async function measure(): Promise<Devices3dMeasurement> {
  const frame = DeviceFrameCatalog.allFrames.find(({ modelSpec }) => modelSpec)!;
  const models = createModelSnapshots(() => undefined);
  const requests = Array.from({ length: DEVICES }, (_, device) => ({
    shapeId: `${device}`,
    frameId: frame.id,
    modelSpec: frame.modelSpec!,
    isLandscape: false,
    isExport: false,
    pixelSize: { width: 512, height: 1024 },
    pitch: -22,
    yaw: device * 5,
    material: {},
    lighting: {},
    bodyColor: { red: 0.5, green: 0.5, blue: 0.5, opacity: 1 },
  }));
  const canvas = new OffscreenCanvas(1024, 1024).getContext("2d")!;
  const draw = async () => {
    const start = performance.now();
    await models.load(requests);
    for (const [device, request] of requests.entries()) {
      canvas.drawImage(models.get(request)!, device * 80, 0, 80, 160);
    }
    canvas.getImageData(0, 0, 1, 1);
    return performance.now() - start;
  };
  return { devices: DEVICES, firstDraw: await draw(), secondDraw: await draw() };
}
