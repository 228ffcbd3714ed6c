/** Makes PNG files for `pngFile`, away from the page's thread. */
import { encodePng } from "./encodePng.ts";

const surface = new OffscreenCanvas(1, 1);
const context = surface.getContext("2d", { alpha: false, willReadFrequently: true });

addEventListener("message", ({ data }: MessageEvent<ImageBitmap>) => {
  encode(data).then(
    (file) => postMessage([file], { transfer: [file.buffer] }),
    (error: unknown) => postMessage([undefined, String(error)]),
  );
});

async function encode(picture: ImageBitmap): Promise<Uint8Array<ArrayBuffer>> {
  if (!context) throw new Error("No 2D context");
  const { width, height } = picture;
  surface.width = width;
  surface.height = height;
  context.drawImage(picture, 0, 0);
  picture.close();
  return await encodePng(context.getImageData(0, 0, width, height));
}
