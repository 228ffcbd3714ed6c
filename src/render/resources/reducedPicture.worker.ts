/** Decodes pictures for `loadReducedPicture`, away from the page's thread. */
import type { PictureJob, ReducedPicture } from "./loadReducedPicture.ts";

addEventListener("message", ({ data }: MessageEvent<PictureJob>) => {
  void reduce(data).then((picture) => {
    postMessage([picture], { transfer: picture ? [picture.bitmap] : [] });
  });
});

async function reduce({ address, longestSide }: PictureJob): Promise<ReducedPicture | undefined> {
  try {
    const response = await fetch(address);
    if (!response.ok) return undefined;
    const whole = await createImageBitmap(await response.blob());
    const { width, height } = whole;
    const scale = longestSide / Math.max(width, height);
    if (scale >= 1) return { bitmap: whole, width, height };
    const bitmap = await createImageBitmap(whole, {
      resizeWidth: Math.max(1, Math.round(width * scale)),
      resizeHeight: Math.max(1, Math.round(height * scale)),
      resizeQuality: "high",
    });
    whole.close();
    return { bitmap, width, height };
  } catch {
    // An SVG file, or none that can be decoded: the page's own thread tells.
    return undefined;
  }
}
