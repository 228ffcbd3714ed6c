import { DeviceFrameCatalog } from "#domain/deviceFrames/DeviceFrameCatalog.ts";
import { loadDeviceModel, renderDeviceModel } from "#render/devices3d/deviceModels.ts";
import { sharedRenderer } from "#render/devices3d/sharedRenderer.ts";

const DEVICES = 12;

export interface Devices3dMeasurement {
  readonly devices: number;
  readonly firstDraw: number;
  readonly secondDraw: number;
  /** How often the second draw rendered a model. */
  readonly rendered: number;
}

/** Draws a canvas full of 3D devices, each posed in its own way, and then draws it again. */
export async function measure(): Promise<Devices3dMeasurement> {
  const frame = DeviceFrameCatalog.allFrames.find(({ modelSpec }) => modelSpec)!;
  await loadDeviceModel(frame.modelSpec!);
  const canvas = new OffscreenCanvas(1024, 1024).getContext("2d")!;
  const draw = () => {
    const start = performance.now();
    for (let device = 0; device < DEVICES; device++) {
      const snapshot = renderDeviceModel({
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
      })!;
      canvas.drawImage(snapshot, device * 80, 0, 80, 160);
    }
    canvas.getImageData(0, 0, 1, 1);
    return performance.now() - start;
  };
  const firstDraw = draw();
  const { render } = sharedRenderer()!.info;
  const before = render.frame;
  const secondDraw = draw();
  return { devices: DEVICES, firstDraw, secondDraw, rendered: render.frame - before };
}
