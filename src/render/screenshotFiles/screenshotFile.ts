import { createSerialQueue } from "#domain/core/createSerialQueue.ts";
import { ResourceReferences } from "#domain/document/ResourceReferences.ts";
import type { EncodedImage } from "#shared/EncodedImage.ts";
import { nextTurn } from "../nextTurn.ts";
import { encodeSurface } from "../exports/encodeSurface.ts";
import type { ProjectFiles, RenderResources } from "../RenderResources.ts";
import { collectTemplateResources } from "../templates/collectTemplateResources.ts";
import { renderContext, renderTemplate } from "../templates/renderTemplate.ts";
import type { TemplateRenderInput } from "../templates/TemplateRenderInput.ts";
import { drawPageParts, type PageParts } from "./drawPageParts.ts";
import { loadModels } from "./loadModels.ts";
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
    const { models, ...flat } = await loadModels(whole, resources);
    const { input, pictures, missing } = await drawPageParts(flat.input, resources);
    const { images } = collectTemplateResources(input, 1, true);
    const ownModels = await copied(models);
    const fontNames = ResourceReferences.fontNamesInModels(whole.row.shapes);
    const job: ScreenshotJob = {
      input,
      format,
      models: ownModels,
      images: new Map<string, string | ImageBitmap>([...addresses(images), ...pictures]),
      fonts: new Map(addresses(await files.fontFiles(fontNames))),
    };
    const transfer = [...pictures.values(), ...ownModels.values()];
    const bytes = await makeFile(job, transfer, signal);
    return { image: { format, bytes }, missing: [...new Set([...flat.missing, ...missing])] };
  } catch (error) {
    signal?.throwIfAborted();
    console.warn("A screenshot is drawn by the page", error);
    return undefined;
  }
}

/** For a worker to take: the page keeps its pictures. Sent as they are, they would be copied slowly. */
async function copied(
  pictures: ReadonlyMap<string, ImageBitmap>,
): Promise<ReadonlyMap<string, ImageBitmap>> {
  const copies = Array.from(
    pictures,
    async ([id, picture]) => [id, await createImageBitmap(picture)] as const,
  );
  return new Map(await Promise.all(copies));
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
    const { models, ...flat } = await loadModels(input, resources);
    const parts = await drawPageParts(flat.input, resources);
    const missing = await renderTemplate(surface, parts.input, {
      ...withParts(resources, parts),
      deviceModel: ({ shapeId }) => models.get(shapeId),
    });
    const bytes = await encodeSurface(surface, format);
    await nextTurn();
    const missed = [...flat.missing, ...parts.missing, ...missing];
    return { image: { format, bytes }, missing: [...new Set(missed)] };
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
        // They are there, with the captures that they show.
        deviceModels: new Set(),
      }),
  };
}
