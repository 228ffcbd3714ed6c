/** Makes files of whole screenshots for `screenshotFile`, away from the page's thread. */
import { failureText } from "#domain/core/failureText.ts";
import { encodeSurface } from "../exports/encodeSurface.ts";
import { collectTemplateResources } from "../templates/collectTemplateResources.ts";
import { drawFullSize, renderContext } from "../templates/renderTemplate.ts";
import { createJobResources } from "./createJobResources.ts";
import type { ScreenshotJob, SharedFaces } from "./ScreenshotJob.ts";

const resources = createJobResources();
const surface = renderContext("png");

addEventListener("message", ({ data }: MessageEvent<ScreenshotJob | SharedFaces>) => {
  if (!("input" in data)) {
    resources.declareFaces(data);
    return;
  }
  makeFile(data).then(
    (bytes) => postMessage([bytes], { transfer: [bytes.buffer] }),
    (error: unknown) => postMessage([undefined, failureText(error)]),
  );
});

async function makeFile(job: ScreenshotJob): Promise<Uint8Array<ArrayBuffer>> {
  const loaded = await resources.load(job, collectTemplateResources(job.input, 1, true));
  drawFullSize(surface, job.input, loaded);
  return await encodeSurface(surface, job.format);
}
