import { createSerialQueue } from "#domain/core/createSerialQueue.ts";
import type { EncodedImage } from "#shared/EncodedImage.ts";
import { nextTurn } from "../nextTurn.ts";
import { encodeSurface } from "../exports/encodeSurface.ts";
import type { ProjectFiles, RenderResources } from "../RenderResources.ts";
import { collectTemplateResources } from "../templates/collectTemplateResources.ts";
import { renderContext, renderTemplate } from "../templates/renderTemplate.ts";
import type { TemplateRenderInput } from "../templates/TemplateRenderInput.ts";
import { drawPageParts, type PageParts } from "./drawPageParts.ts";
import { makeFile } from "./fileWorkers.ts";
import type { ScreenshotJob } from "./ScreenshotJob.ts";

export interface ScreenshotFile {
  readonly image: EncodedImage;
  /** The pictures that failed to load. */
  readonly missing: readonly string[];
}

/**
 * A whole screenshot as a file, drawn in a worker. The page draws what a worker can't, one after
 * another.
 *
 * @param signal gives the screenshot up
 */
export async function screenshotFile(
  input: TemplateRenderInput,
  resources: RenderResources,
  format: EncodedImage["format"],
  signal?: AbortSignal,
): Promise<ScreenshotFile> {
  const { files } = resources;
  const file = files && (await drawnByWorker(input, { ...resources, files }, format, signal));
  return file ?? (await drawnByPage(input, resources, format));
}

/** Undefined when it fails: then the page tells what is wrong. */
async function drawnByWorker(
  whole: TemplateRenderInput,
  resources: RenderResources & { readonly files: ProjectFiles },
  format: EncodedImage["format"],
  signal?: AbortSignal,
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
    const bytes = await makeFile(job, [...pictures.values()], signal);
    return { image: { format, bytes }, missing };
  } catch (error) {
    signal?.throwIfAborted();
    console.warn("A screenshot is drawn by the page", error);
    return undefined;
  }
}

const inTurn = createSerialQueue();

async function drawnByPage(
  input: TemplateRenderInput,
  resources: RenderResources,
  format: EncodedImage["format"],
): Promise<ScreenshotFile> {
  return await inTurn(async () => {
    const surface = renderContext(format);
    // In the same steps as with a worker: every pixel comes out the same.
    const parts = await drawPageParts(input, resources);
    const missing = await renderTemplate(surface, parts.input, withParts(resources, parts));
    const bytes = await encodeSurface(surface, format);
    await nextTurn();
    return { image: { format, bytes }, missing: [...new Set([...parts.missing, ...missing])] };
  });
}

function withParts(resources: RenderResources, { pictures }: PageParts): RenderResources {
  return {
    ...resources,
    image(fileName) {
      const source = pictures.get(fileName);
      if (!source) return resources.image(fileName);
      return { source, width: source.width, height: source.height };
    },
    load: (requests) =>
      resources.load({
        ...requests,
        images: new Set([...requests.images].filter((fileName) => !pictures.has(fileName))),
      }),
  };
}
