/** Decodes pictures for `loadReducedPicture`, away from the page's thread. */
import { decodePicture } from "./decodePicture.ts";
import type { PictureJob } from "./loadReducedPicture.ts";

addEventListener("message", ({ data }: MessageEvent<PictureJob>) => {
  decodePicture(data.address, data.longestSide).then(
    (picture) => postMessage([picture], { transfer: [picture.bitmap] }),
    // An SVG file, or none that can be decoded: the page's own thread tells.
    () => postMessage([undefined]),
  );
});
