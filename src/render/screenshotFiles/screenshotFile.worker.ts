/** Draws the screenshots of `fileWorkers`, away from the page's thread. */
import { failureText } from "#domain/core/failureText.ts";
import { collectTemplateResources } from "../templates/collectTemplateResources.ts";
import { drawFullSize, renderContext } from "../templates/renderTemplate.ts";
import { createJobResources } from "./createJobResources.ts";
import { productOf } from "./productOf.ts";
import type { ScreenshotJob, ScreenshotMade, SharedFaces } from "./ScreenshotJob.ts";

const resources = createJobResources();
const surface = renderContext("file");

addEventListener("message", ({ data }: MessageEvent<ScreenshotJob | SharedFaces>) => {
  if (isFaces(data)) {
    resources.declareFaces(data);
    return;
  }
  make(data).then(
    (product) => {
      const { artwork } = data;
      const transfer = ["buffer" in product ? product.buffer : product, ...artwork.values()];
      postMessage([{ product, artwork } satisfies ScreenshotMade], { transfer });
    },
    (error: unknown) => postMessage([undefined, failureText(error)]),
  );
});

function isFaces(data: ScreenshotJob | SharedFaces): data is SharedFaces {
  return Array.isArray(data);
}

async function make(job: ScreenshotJob): Promise<Uint8Array<ArrayBuffer> | ImageBitmap> {
  const loaded = await resources.load(job, collectTemplateResources(job.input, 1, true));
  drawFullSize(surface, job.input, loaded);
  return await productOf(surface, job.product);
}
