/** Showcase sheets: several screenshots of a row on one picture. */
import { Fill } from "#domain/document/fills/Fill.ts";
import type { ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";
import { ShowcaseExportConfig } from "#domain/export/ShowcaseExportConfig.ts";
import { ShowcaseLayout } from "#domain/export/ShowcaseLayout.ts";
import { resizeSurface } from "../drawingSurface.ts";
import { nextTurn } from "../nextTurn.ts";
import type { RenderResources } from "../RenderResources.ts";
import type { LoadedImage } from "../resources/LoadedImage.ts";
import { emptyRequests } from "../resources/ResourceRequests.ts";
import { drawTemplate } from "../templates/drawTemplate.ts";
import { loadTemplate, renderContext } from "../templates/renderTemplate.ts";
import type { TemplateRenderInput } from "../templates/TemplateRenderInput.ts";
import { type DrawnSheet, drawSheet } from "./drawSheet.ts";
import { paintShowcaseBackground } from "./paintShowcase.ts";
import type { Sheet, SheetPart, Showcase } from "./Sheet.ts";

/** A larger surface stays empty. */
const MOST_PIXELS = 2 ** 28;
const TOO_LARGE = "The sheet is too large for one picture. Choose a smaller output size.";

/** The pixels of a background that are painted at a time. */
const PART_PIXELS = 2 ** 21;

/** A smaller tile would be a few pixels that the preview then shows enlarged. */
const LEAST_PREVIEW_SCALE = 1 / 20;

/** A project's resources with the picked background picture, which belongs to no project. */
export function showcaseResources(
  project: RenderResources,
  picked: LoadedImage | undefined,
): RenderResources {
  return {
    ...project,
    image: (fileName) =>
      fileName === ShowcaseExportConfig.TRANSIENT_BACKGROUND_KEY ? picked : project.image(fileName),
  };
}

export async function loadShowcaseBackground(
  config: ShowcaseExportConfig,
  resources: RenderResources,
): Promise<void> {
  const { fileName, svgContent } = Fill.picture(Fill.ofBackground(config));
  if (fileName || !svgContent) return;
  await resources.load({ ...emptyRequests(), svgs: new Set([svgContent]) });
}

/** A screenshot for the live preview, drawn at the preview's scale. */
export async function renderPreviewTile(
  input: TemplateRenderInput,
  resources: RenderResources,
  wantedScale: number,
): Promise<OffscreenCanvas> {
  const scale = Math.max(wantedScale, LEAST_PREVIEW_SCALE);
  await loadTemplate(input, resources, scale, false);
  const tile = renderContext("preview");
  const { canvas } = tile;
  resizeSurface(
    tile,
    Math.max(1, Math.round(input.row.templateWidth * scale)),
    Math.max(1, Math.round(input.row.templateHeight * scale)),
  );
  tile.fillStyle = "#fff";
  tile.fillRect(0, 0, canvas.width, canvas.height);
  drawTemplate(tile, input, resources, scale);
  return canvas;
}

/**
 * The row is resolved for the language; `shown` holds the ids of the screenshots on the sheet.
 *
 * @param signal gives the sheet up
 */
export async function renderShowcase(
  row: ScreenshotRow,
  shown: ReadonlySet<string>,
  localeCode: string,
  config: ShowcaseExportConfig,
  resources: RenderResources,
  signal?: AbortSignal,
): Promise<DrawnSheet> {
  const templates = row.templates.filter(({ id }) => shown.has(id));
  const layout = ShowcaseLayout.make({ ...row, templates }, config);
  const size = ShowcaseLayout.outputSize(layout, config.maxOutputDimension);
  if (size.width * size.height > MOST_PIXELS) throw new Error(TOO_LARGE);
  await loadShowcaseBackground(config, resources);
  const tileSize = { width: row.templateWidth, height: row.templateHeight };
  const sheet = { size, format: "png", showcase: { config, layout, tileSize } } as const;
  // Drawn from the whole row: what reaches in from a neighbour that isn't shown stays.
  const indexes = templates.map((template) => row.templates.indexOf(template));
  const inputs = indexes.map((index) => ({ row, index, localeCode }));
  const background = pictureBackground(sheet, resources);
  return await drawSheet(sheet, inputs, resources, { background, signal });
}

/**
 * A background that shows a picture or artwork: what workers would draw otherwise, or not at all. It
 * comes in parts, between which the page answers.
 */
async function* pictureBackground(
  { size: { width, height }, showcase: { config, layout } }: Sheet & { showcase: Showcase },
  resources: RenderResources,
): AsyncGenerator<SheetPart> {
  if (config.backgroundStyle !== "image") return;
  const lines = Math.ceil(PART_PIXELS / width);
  for (let top = 0; top < height; top += lines) {
    const part = renderContext("file");
    resizeSurface(part, width, Math.min(lines, height - top));
    part.translate(0, -top);
    part.scale(width / layout.totalWidth, height / layout.totalHeight);
    paintShowcaseBackground(part, config, layout, resources);
    yield { top, picture: part.canvas.transferToImageBitmap() };
    await nextTurn();
  }
}
