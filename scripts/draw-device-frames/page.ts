/** The side of the script that runs in the browser, where there is a surface to draw on. */
import { DeviceFrameCatalog } from "#domain/deviceFrames/DeviceFrameCatalog.ts";
import { deflated } from "../pagePixels.ts";
import { drawDeviceFrame } from "./drawDeviceFrame.ts";

declare global {
  /** Draws the frame of this id and answers its RGBA pixels, deflated. */
  var drawFramePixels: (frameId: string) => Promise<Uint8Array>;
}

globalThis.drawFramePixels = (frameId) =>
  deflated(drawDeviceFrame(DeviceFrameCatalog.frame(frameId)!));
