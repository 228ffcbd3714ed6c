/** Makes PNG files of pictures for `pngData`, away from the page's thread. */
import { failureText } from "#domain/core/failureText.ts";
import { pngOf } from "./pngOf.ts";

addEventListener("message", ({ data: file }: MessageEvent<Blob>) => {
  void createImageBitmap(file)
    .then(pngOf)
    .then(
      (png) => postMessage([png]),
      (error: unknown) => postMessage([undefined, failureText(error)]),
    );
});
