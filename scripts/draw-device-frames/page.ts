/** The side of the script that runs in the browser, where there is a surface to draw on. */
import { DeviceFrameCatalog } from "../../src/domain/deviceFrames/DeviceFrameCatalog.ts";
import { drawDeviceFrame } from "./drawDeviceFrame.ts";

declare global {
  /** Draws the frame of this id and answers its RGBA pixels, deflated. */
  var drawFramePixels: (frameId: string) => Promise<Uint8Array>;
}

globalThis.drawFramePixels = async (frameId) => {
  const { data } = drawDeviceFrame(DeviceFrameCatalog.frame(frameId)!);
  const deflated = new Blob([data]).stream().pipeThrough(new CompressionStream("deflate"));
  return new Uint8Array(await new Response(deflated).arrayBuffer());
};
