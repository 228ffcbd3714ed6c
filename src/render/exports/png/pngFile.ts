import type { PictureFile } from "#shared/EncodedImage.ts";
import { createWorkerPool } from "#render/workerPool.ts";

/** As many as exports write at once. */
const run = createWorkerPool(
  4,
  () => new Worker(new URL("./encodePng.worker.ts", import.meta.url), { type: "module" }),
);

/** A picture without transparent pixels as a PNG file; the picture is used up. */
export async function pngFile(picture: ImageBitmap): Promise<PictureFile> {
  return { format: "png", bytes: (await run(picture, [picture])) as Uint8Array };
}
