import { createSerialQueue } from "#domain/core/createSerialQueue.ts";
import type { Size } from "#domain/core/geometry.ts";
import { ResourceReferences } from "#domain/document/ResourceReferences.ts";
import type { EncodedImage } from "#shared/EncodedImage.ts";
import { nextTurn } from "../nextTurn.ts";
import type { ProjectFiles, RenderResources } from "../RenderResources.ts";
import { collectTemplateResources } from "../templates/collectTemplateResources.ts";
import { renderContext, renderTemplate } from "../templates/renderTemplate.ts";
import type { TemplateRenderInput } from "../templates/TemplateRenderInput.ts";
import { drawPageParts, type PageParts } from "./drawPageParts.ts";
import { loadModels } from "./loadModels.ts";
import { runJob } from "./fileWorkers.ts";
import { productOf } from "./productOf.ts";
import type { Product, ScreenshotJob } from "./ScreenshotJob.ts";

export interface ScreenshotFile {
  readonly image: EncodedImage;
  /** The pictures that failed to load. */
  readonly missing: readonly string[];
}

export interface ScreenshotPicture {
  /** Whoever gets it closes it, or hands it over. */
  readonly picture: ImageBitmap;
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
  const { product, missing } = await make(input, resources, format, signal);
  return { image: { format, bytes: product as Uint8Array }, missing };
}

/** The same as a picture: drawn at full size, and then made as large as wanted. */
export async function screenshotPicture(
  input: TemplateRenderInput,
  resources: RenderResources,
  size: Size,
  signal?: AbortSignal,
): Promise<ScreenshotPicture> {
  const { product, missing } = await make(input, resources, size, signal);
  return { picture: product as ImageBitmap, missing };
}

interface Made {
  /** Bytes or a picture, as was asked. */
  readonly product: unknown;
  readonly missing: readonly string[];
}

async function make(
  input: TemplateRenderInput,
  resources: RenderResources,
  product: Product,
  signal?: AbortSignal,
): Promise<Made> {
  const { files } = resources;
  const made = files && (await madeByWorker(input, { ...resources, files }, product, signal));
  return made ?? (await madeByPage(input, resources, product));
}

/** Undefined when it fails: then the page tells what is wrong. */
async function madeByWorker(
  whole: TemplateRenderInput,
  resources: RenderResources & { readonly files: ProjectFiles },
  product: Product,
  signal?: AbortSignal,
): Promise<Made | undefined> {
  const { files } = resources;
  try {
    const { models, ...flat } = await loadModels(whole, resources, modelScale(whole, product));
    const parts = await drawPageParts(flat.input, resources);
    const { input, pictures, missing } = parts;
    const { images } = collectTemplateResources(input, 1, true);
    const ownModels = await copied(models);
    const fontNames = ResourceReferences.fontNamesInModels(whole.row.shapes);
    const job: ScreenshotJob = {
      input,
      product,
      models: ownModels,
      images: new Map(Array.from(images, (name) => [name, files.addressOf(name)])),
      artwork: pictures,
      fonts: await files.fontFiles(fontNames),
    };
    const made = await runJob(job, [...pictures.values(), ...ownModels.values()], signal);
    parts.putBack(made.artwork);
    return { product: made.product, missing: [...new Set([...flat.missing, ...missing])] };
  } catch (error) {
    signal?.throwIfAborted();
    console.warn("A screenshot is drawn by the page", error);
    return undefined;
  }
}

/**
 * To render 3D devices at full size takes seconds without a graphics card: for a smaller picture they
 * get twice the pixels that it shows of them.
 */
function modelScale({ row }: TemplateRenderInput, product: Product): number {
  return typeof product === "string" ? 1 : Math.min(1, (2 * product.width) / row.templateWidth);
}

/** Copies that a worker takes over: the page's own, sent as they are, would be copied slowly. */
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

async function madeByPage(
  input: TemplateRenderInput,
  resources: RenderResources,
  product: Product,
): Promise<Made> {
  return await inTurn(async () => {
    const surface = renderContext("file");
    // The steps are the same as with a worker: every pixel comes out the same.
    const { models, ...flat } = await loadModels(input, resources, modelScale(input, product));
    const parts = await drawPageParts(flat.input, resources);
    const missing = await renderTemplate(surface, parts.input, {
      ...withParts(resources, parts),
      deviceModel: ({ shapeId }) => models.get(shapeId),
    });
    const made = await productOf(surface, product);
    parts.putBack(parts.pictures);
    await nextTurn();
    const missed = [...flat.missing, ...parts.missing, ...missing];
    return { product: made, missing: [...new Set(missed)] };
  });
}

function withParts(resources: RenderResources, { pictures }: PageParts): RenderResources {
  return {
    ...resources,
    svg(name) {
      const source = pictures.get(name);
      return source && { source, width: source.width, height: source.height };
    },
    // Artwork and 3D devices are there, with the captures that these show.
    load: (requests) => resources.load({ ...requests, svgs: new Set(), deviceModels: new Set() }),
  };
}
