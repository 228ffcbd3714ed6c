/** The side of the script that runs in the browser, where there is a surface to draw on. */
import type { Size } from "#domain/core/geometry.ts";
import { CanvasShapeModelDevice } from "#domain/deviceFrames/CanvasShapeModelDevice.ts";
import { DeviceFrameCatalog } from "#domain/deviceFrames/DeviceFrameCatalog.ts";
import { drawDevice } from "#render/devices/drawDevice.ts";
import { modelRequestFor } from "#render/devices/modelRequestFor.ts";
import { createModelSnapshots } from "#render/devices3d/createModelSnapshots.ts";
import { deviceFrameUrl } from "#render/resources/deviceFrameUrl.ts";
import { ANY_ROOM, loadReducedPicture } from "#render/resources/loadReducedPicture.ts";
import { makeShape } from "#test/documents.ts";
import { deflated } from "../pagePixels.ts";

/** Twice what menus show, for dense screens. */
const ROOM: Size = { width: 64, height: 64 };

/** Tells a device's screen from light and dark menus. */
const SCREEN = softScreen();

/**
 * The size comes with the pixels because it depends on the device, and raw RGBA does not tell
 * where a row ends.
 */
declare global {
  /** Draws the frame of this id and answers its RGBA pixels, deflated. */
  var drawThumbnailPixels: (frameId: string) => Promise<Size & { readonly pixels: Uint8Array }>;
}

globalThis.drawThumbnailPixels = async (frameId) => {
  const frame = DeviceFrameCatalog.frame(frameId)!;
  const blank = makeShape({
    type: "device",
    ...ROOM,
    screenshotFileName: "screen",
  });
  const device = CanvasShapeModelDevice.selectingRealFrame(blank, frame);
  // A frame without an image name has no picture to load, and `deviceFrame` then answers
  // undefined.
  const art =
    frame.imageName === undefined
      ? undefined
      : await loadReducedPicture(deviceFrameUrl(frame.imageName)!, ROOM);
  // A canvas has whole pixels only. The shape takes the rounded size too, so that drawing and
  // canvas agree.
  const width = Math.round(device.width);
  const height = Math.round(device.height);
  const shape = { ...device, width, height };
  // The models take the screen by address, while `drawDevice` gets the same picture directly
  // through `image`.
  const address = URL.createObjectURL(await SCREEN.source.convertToBlob());
  const models = createModelSnapshots(() => ({ identity: "", address, room: ANY_ROOM }));
  const view = { scale: 1, isExport: false };
  const request = modelRequestFor(shape, view);
  // Not every device asks for a model. One that does must be loaded before drawing, because
  // `drawDevice` is not awaited and reads its resources through plain getters.
  if (request) await models.load([request]);

  const context = document.createElement("canvas").getContext("2d")!;
  // Setting a canvas's size resets its context, so the smoothing quality has to be set afterwards.
  Object.assign(context.canvas, { width, height });
  context.imageSmoothingQuality = "high";
  const resources = { image: () => SCREEN, deviceFrame: () => art, deviceModel: models.get };
  drawDevice(context, shape, resources, undefined, view);
  // Four bytes for each pixel: 64 by 32 pixels make 8192 bytes before deflating.
  return { width, height, pixels: await deflated(context.getImageData(0, 0, width, height)) };
};

/**
 * A function declaration is hoisted, which lets `SCREEN` call it further up while the module
 * loads. The picture is drawn once and shared by all thumbnails, with its size beside the source
 * in the form that `image` hands on.
 */
function softScreen() {
  const side = 256;
  const context = new OffscreenCanvas(side, side).getContext("2d")!;
  const gradient = context.createLinearGradient(0, 0, 0, side);
  gradient.addColorStop(0, "#9db4e8");
  gradient.addColorStop(1, "#c9bdf0");
  context.fillStyle = gradient;
  context.fillRect(0, 0, side, side);
  return { source: context.canvas, width: side, height: side };
}
