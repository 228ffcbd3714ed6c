/** The side of `draw-sheets.ts` that draws devices, in the browser. */
import { DeviceCategory } from "#domain/deviceFrames/DeviceCategory.ts";
import { DeviceFrame } from "#domain/deviceFrames/DeviceFrame.ts";
import { DeviceFrameCatalog } from "#domain/deviceFrames/DeviceFrameCatalog.ts";
import { CodableColor } from "#domain/document/fills/CodableColor.ts";
import type { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import { drawDevice } from "#render/devices/drawDevice.ts";
import { createModelSnapshots } from "#render/devices3d/createModelSnapshots.ts";
import { deviceFrameUrl } from "#render/resources/deviceFrameUrl.ts";
import { loadImage } from "#render/resources/loadImage.ts";
import { ANY_ROOM } from "#render/resources/loadReducedPicture.ts";

declare global {
  /** Every frame of the catalog and every generic device, as a PNG file. */
  var drawFrames: () => Promise<Uint8Array>;
  /** Both 3D devices in nine poses, as a PNG file. */
  var drawModels: () => Promise<Uint8Array>;
}

/** Pitch and yaw in degrees. */
const POSES = [
  [0, 0],
  [-14, -26],
  [-8, 28],
  [-20, -20],
  [30, 0],
  [0, -55],
  [0, 60],
  [-50, 30],
  [0, 165],
] as const;
const COLUMNS = 10;

/**
 * What tells one drawn device from another; `drawOne` fills in the rest of the shape.
 */
type Device = Pick<CanvasShapeModel, "deviceFrameId" | "deviceCategory">;

globalThis.drawFrames = () => {
  // Frames backed by a 3D model are left to `drawModels`.
  const frames = DeviceFrameCatalog.allFrames.filter((frame) => !DeviceFrame.isModelBacked(frame));
  const devices = [
    ...DeviceCategory.allCases.map((deviceCategory) => ({
      device: { deviceCategory },
      size: DeviceCategory.baseDimensions(deviceCategory),
    })),
    ...frames.map((frame) => ({
      device: { deviceFrameId: frame.id, deviceCategory: frame.fallbackCategory },
      size: DeviceFrame.baseDimensions(frame),
    })),
  ];
  return sheet(devices, 600, (context, { device, size }) => {
    // Fits the device into 540 of the cell's 600 pixels, which leaves at least 30 on each side.
    // One of 1000 x 2000 is scaled by 0.27 to 270 x 540 and moved by 165 and 30.
    const scale = Math.min(540 / size.width, 540 / size.height);
    const [width, height] = [size.width * scale, size.height * scale];
    context.translate((600 - width) / 2, (600 - height) / 2);
    return drawOne(context, device, width, height);
  });
};

globalThis.drawModels = async () => {
  const frames = DeviceFrameCatalog.allFrames.filter(
    (frame) => DeviceFrame.isModelBacked(frame) && !frame.isLandscape,
  );
  // The models take their screen by address, not as a canvas, so it is turned into a file first.
  const address = URL.createObjectURL(await screen(1320, 2868).source.convertToBlob());
  const models = createModelSnapshots(() => ({
    identity: address,
    address,
    room: ANY_ROOM,
  }));
  // All poses of one frame follow each other, and the sheet has as many columns as there are
  // poses, so each row shows one device.
  const posed = frames.flatMap((frame) => POSES.map((pose) => ({ frame, pose })));
  return sheet(
    posed,
    1000,
    async (context, { frame, pose: [pitch, yaw] }) => {
      const request = {
        shapeId: "",
        frameId: frame.id,
        modelSpec: frame.modelSpec!,
        isLandscape: false,
        isExport: true,
        pixelSize: { width: 1000, height: 2000 },
        screenshotFileName: "screen",
        pitch,
        yaw,
        material: {},
        lighting: {},
        bodyColor: { red: 0.85, green: 0.45, blue: 0.23, opacity: 1 },
      };
      // The snapshot has to be loaded before `get` is asked for it with the same request.
      await models.load([request]);
      // The snapshot of 1000 x 2000 is drawn at half its size, which fills the cell's height and
      // leaves 250 pixels on either side.
      context.drawImage(models.get(request)!, 250, 0, 500, 1000);
    },
    POSES.length,
  );
};

async function drawOne(
  context: CanvasRenderingContext2D,
  device: Device,
  width: number,
  height: number,
): Promise<void> {
  const frame = DeviceFrameCatalog.frame(device.deviceFrameId);
  // Loaded beforehand, because `drawDevice` gets its pictures from plain functions that don't
  // wait. A device without a frame, or whose frame names no image, has no art.
  const art = frame?.imageName ? await loadImage(deviceFrameUrl(frame.imageName)!) : undefined;
  const isWide = width > height;
  const shape: CanvasShapeModel = {
    ...device,
    id: "",
    type: "device",
    x: 0,
    y: 0,
    rotation: 0,
    opacity: 1,
    borderRadius: 0,
    colorData: CodableColor.black,
    width,
    height,
    screenshotFileName: "screen",
  };
  drawDevice(context, shape, {
    // A device wider than high gets a wide screen, so that the capture roughly suits its shape.
    image: () => (isWide ? screen(2880, 1800) : screen(1320, 2868)),
    deviceFrame: () => art,
    deviceModel: () => undefined,
  });
}

/** White above, where cameras and round corners show best. */
function screen(width: number, height: number) {
  const canvas = new OffscreenCanvas(width, height);
  const context = canvas.getContext("2d")!;
  const fill = context.createLinearGradient(0, 0, 0, height);
  // Before its first stop a gradient keeps that stop's colour, so the upper 30 percent are plain
  // white: about 860 of 2868 pixels.
  fill.addColorStop(0.3, "#fff");
  fill.addColorStop(1, "#f2a27a");
  context.fillStyle = fill;
  context.fillRect(0, 0, width, height);
  return { source: canvas, width, height };
}

/** Items in square cells, row by row. */
async function sheet<Item>(
  items: readonly Item[],
  cell: number,
  drawItem: (context: CanvasRenderingContext2D, item: Item) => void | Promise<void>,
  columns = COLUMNS,
): Promise<Uint8Array> {
  // A last row that isn't full still gets its height: 23 items in ten columns make three rows.
  const rows = Math.ceil(items.length / columns);
  const canvas = new OffscreenCanvas(columns * cell, rows * cell);
  const context = canvas.getContext("2d") as unknown as CanvasRenderingContext2D;
  context.fillStyle = "#c9d6e8";
  context.fillRect(0, 0, canvas.width, canvas.height);
  // One item after another, as all share one context: drawn at the same time, they would mix up
  // their shifts.
  for (const [index, item] of items.entries()) {
    context.save();
    // Moves the origin to the cell's corner, so `drawItem` counts from 0. In cells of 600 and ten
    // columns, index 23 lands at 1800, 1200. `restore` takes back this shift and what the item
    // changed.
    context.translate((index % columns) * cell, Math.floor(index / columns) * cell);
    await drawItem(context, item);
    context.restore();
  }
  const file = await canvas.convertToBlob({ type: "image/png" });
  return new Uint8Array(await file.arrayBuffer());
}
