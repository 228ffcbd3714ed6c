/** Decodes pictures for `decodeTiff`, away from the page's thread. */
import { failureText } from "#domain/core/failureText.ts";
import { tiffPicture } from "./tiffPicture.ts";

addEventListener("message", ({ data: file }: MessageEvent<Blob>) => {
  void file
    .arrayBuffer()
    .then(tiffPicture)
    .then(
      (picture) => postMessage([picture], { transfer: picture ? [picture] : [] }),
      (error: unknown) => postMessage([undefined, failureText(error)]),
    );
});
