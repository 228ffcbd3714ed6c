/** Makes the files of `fileWorkers`, away from the page's thread. */
import { failureText } from "#domain/core/failureText.ts";
import { drawingSurface, releaseSurface } from "../drawingSurface.ts";
import { encodeSurface } from "../exports/encodeSurface.ts";
import { encodeRgbPng } from "../exports/png/encodeRgbPng.ts";
import { collectTemplateResources } from "../templates/collectTemplateResources.ts";
import { drawFullSize, renderContext } from "../templates/renderTemplate.ts";
import { createJobResources } from "./createJobResources.ts";
import type { PictureJob, ScreenshotJob, SharedFaces } from "./ScreenshotJob.ts";

const resources = createJobResources();
const surface = renderContext("png");

addEventListener("message", ({ data }: MessageEvent<ScreenshotJob | PictureJob | SharedFaces>) => {
  if (isFaces(data)) {
    resources.declareFaces(data);
    return;
  }
  ("picture" in data ? fileOfPicture(data) : fileOfScreenshot(data)).then(
    (bytes) => postMessage([bytes], { transfer: [bytes.buffer] }),
    (error: unknown) => postMessage([undefined, failureText(error)]),
  );
});

function isFaces(data: ScreenshotJob | PictureJob | SharedFaces): data is SharedFaces {
  return Array.isArray(data);
}

async function fileOfScreenshot(job: ScreenshotJob): Promise<Uint8Array<ArrayBuffer>> {
  const loaded = await resources.load(job, collectTemplateResources(job.input, 1, true));
  drawFullSize(surface, job.input, loaded);
  return await encodeSurface(surface, job.format);
}

async function fileOfPicture({ picture }: PictureJob): Promise<Uint8Array<ArrayBuffer>> {
  const { width, height } = picture;
  const copy = drawingSurface(width, height, { alpha: false, willReadFrequently: true });
  copy.drawImage(picture, 0, 0);
  picture.close();
  const pixels = copy.getImageData(0, 0, width, height);
  // That of a whole row can take hundreds of megabytes.
  releaseSurface(copy);
  return await encodeRgbPng(pixels);
}
