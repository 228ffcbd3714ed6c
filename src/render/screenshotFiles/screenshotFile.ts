import { createSerialQueue } from "#domain/core/createSerialQueue.ts";
import { clamp } from "#domain/core/numbers.ts";
import type { PictureFile } from "#shared/EncodedImage.ts";
import { nextTurn } from "../exports/nextTurn.ts";
import { encodeSurface } from "../exports/encodeSurface.ts";
import { declaredFaces } from "../fonts/declaredFaces.ts";
import type { ProjectFiles, RenderResources } from "../RenderResources.ts";
import { collectTemplateResources } from "../templates/collectTemplateResources.ts";
import { renderContext, renderTemplate } from "../templates/renderTemplate.ts";
import type { TemplateRenderInput } from "../templates/TemplateRenderInput.ts";
import { createWorkerPool } from "../workerPool.ts";
import { drawPageParts } from "./drawPageParts.ts";
import type { ScreenshotJob, SharedFaces } from "./ScreenshotJob.ts";

export interface ScreenshotFile {
  readonly image: PictureFile;
  /** The pictures that failed to load. */
  readonly missing: readonly string[];
}

/** The page and the host need cores, too; each worker holds some 100 MB. */
const WORKERS = clamp(navigator.hardwareConcurrency - 2, 2, 8);

/** How many files to ask for at a time: no worker waits while a finished file is written. */
export const FILES_AT_ONCE = WORKERS + 2;

const REST_MS = 30_000;

const run = createWorkerPool(WORKERS, startWorker, REST_MS);

function startWorker(): Worker {
  const worker = new Worker(new URL("./screenshotFile.worker.ts", import.meta.url), {
    type: "module",
  });
  worker.postMessage(declaredFaces() satisfies SharedFaces, []);
  return worker;
}

/**
 * A whole screenshot as a file, drawn in a worker. The page draws what a worker can't, one after
 * another.
 */
export async function screenshotFile(
  input: TemplateRenderInput,
  resources: RenderResources,
  format: PictureFile["format"],
): Promise<ScreenshotFile> {
  const { files } = resources;
  const file = files && (await drawnByWorker(input, { ...resources, files }, format));
  return file ?? (await drawnByPage(input, resources, format));
}

/** Undefined when it fails: then the page tells what is wrong. */
async function drawnByWorker(
  whole: TemplateRenderInput,
  resources: RenderResources & { readonly files: ProjectFiles },
  format: PictureFile["format"],
): Promise<ScreenshotFile | undefined> {
  const { files } = resources;
  const addresses = (names: Iterable<string>) =>
    Array.from(names, (name) => [name, files.addressOf(name)] as const);
  try {
    const { input, pictures, missing } = await drawPageParts(whole, resources);
    const { images } = collectTemplateResources(input, 1, true);
    const job: ScreenshotJob = {
      input,
      format,
      images: new Map<string, string | ImageBitmap>([...addresses(images), ...pictures]),
      fonts: new Map(addresses(await files.fontFiles())),
    };
    const bytes = (await run(job, [...pictures.values()])) as Uint8Array;
    return { image: { format, bytes }, missing };
  } catch (error) {
    console.warn("A screenshot is drawn by the page", error);
    return undefined;
  }
}

const inTurn = createSerialQueue();

async function drawnByPage(
  input: TemplateRenderInput,
  resources: RenderResources,
  format: PictureFile["format"],
): Promise<ScreenshotFile> {
  return await inTurn(async () => {
    const surface = renderContext(format);
    const missing = await renderTemplate(surface, input, resources);
    const bytes = await encodeSurface(surface, format);
    await nextTurn();
    return { image: { format, bytes }, missing };
  });
}
