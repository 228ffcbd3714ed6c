/** Renders 3D devices for `orderSnapshot`, away from the page's thread. */
import { renderDeviceModel } from "./deviceModels.ts";
import type { ModelJob, ModelReply } from "./ModelJob.ts";
import { sharedRenderer } from "./sharedRenderer.ts";

const renderer = sharedRenderer();

addEventListener("message", ({ data }: MessageEvent<ModelJob>) => void answer(data));

// News without an answer tells the page of a loss or return even while no job runs, and leaves a
// running order open.
for (const event of ["webglcontextlost", "webglcontextrestored"]) {
  renderer?.domElement.addEventListener(event, () => reply({ isAnswer: false }));
}

async function answer(job: ModelJob): Promise<void> {
  // Each job needs its answer even after an error, because the page sends the next one only then.
  try {
    reply({ isAnswer: true, ...(await renderDeviceModel(job)) });
  } catch (error) {
    console.warn("A 3D device could not be drawn", error);
    reply({ isAnswer: true, isAccident: true });
  }
}

function reply(news: Omit<ModelReply, "isLost">): void {
  // Without a renderer this is false, so the page takes the missing picture for a model to draw
  // flat.
  const isLost = renderer?.getContext().isContextLost() ?? false;
  postMessage({ ...news, isLost } satisfies ModelReply, {
    transfer: news.picture ? [news.picture] : [],
  });
}
