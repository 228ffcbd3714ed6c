/** Showcase sheets: several screenshots of a row on one picture. */
import type { Size } from "#domain/core/geometry.ts";
import { Fill } from "#domain/document/fills/Fill.ts";
import type { ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";
import { ShowcaseExportConfig } from "#domain/export/ShowcaseExportConfig.ts";
import { ShowcaseLayout } from "#domain/export/ShowcaseLayout.ts";
import type { EncodedImage } from "#shared/EncodedImage.ts";
import { continuousRoundedRect, insetRadii } from "../continuousRoundedRect.ts";
import type { DrawingContext } from "../DrawingContext.ts";
import { resizeSurface } from "../drawingSurface.ts";
import { nextTurn } from "../nextTurn.ts";
import { drawPicture } from "../paint/drawPicture.ts";
import { drawWithin } from "../paint/drawWithin.ts";
import { setShadow, transformScale } from "../paint/modelSpace.ts";
import { paintBackground } from "../paint/paintBackground.ts";
import { inset } from "../paint/rects.ts";
import type { RenderResources } from "../RenderResources.ts";
import type { LoadedImage } from "../resources/LoadedImage.ts";
import { emptyRequests } from "../resources/ResourceRequests.ts";
import { drawTemplate } from "../templates/drawTemplate.ts";
import { loadTemplate, renderContext, renderTemplate } from "../templates/renderTemplate.ts";
import type { TemplateRenderInput } from "../templates/TemplateRenderInput.ts";
import { encodeRender } from "./encodeRender.ts";

/** A larger surface stays empty. */
const MOST_PIXELS = 2 ** 28;
const TOO_LARGE = "The sheet is too large for one picture. Choose a smaller output size.";

const SHADOW_COLOR = "rgba(0, 0, 0, 0.25)";

/** A smaller tile would be a few pixels that the preview then shows enlarged. */
const LEAST_PREVIEW_SCALE = 1 / 20;

export interface RenderedShowcase {
  readonly image: EncodedImage;
  /** The pictures that failed to load, each once. */
  readonly missing: readonly string[];
}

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

/** In layout units. */
export function paintShowcaseBackground(
  context: DrawingContext,
  config: ShowcaseExportConfig,
  { totalWidth, totalHeight }: ShowcaseLayout,
  resources: RenderResources,
): void {
  paintBackground(context, config, { width: totalWidth, height: totalHeight }, resources);
}

/** Puts a drawn screenshot on its place of the sheet, in layout units. */
export function paintShowcaseTile(
  context: DrawingContext,
  tile: CanvasImageSource,
  place: number,
  { width, height }: Size,
  layout: ShowcaseLayout,
): void {
  const x = layout.horizontalPadding + (place % layout.columns) * (width + layout.spacing);
  const line = Math.floor(place / layout.columns);
  const y = layout.verticalPadding + line * (height + layout.spacing);
  const rect = { x, y, width, height };
  const radius = layout.cornerRadius;
  context.save();
  // The black silhouette casts the shadow. It is a pixel smaller than the screenshot, whose soft
  // edge would let it through.
  const hidden = 1 / transformScale(context);
  context.beginPath();
  continuousRoundedRect(context, inset(rect, hidden), insetRadii(radius, hidden));
  setShadow(context, SHADOW_COLOR, layout.shadowRadius, 0, layout.shadowY);
  context.fillStyle = "#000";
  context.fill();
  context.shadowColor = "transparent";
  const outline = new Path2D();
  continuousRoundedRect(outline, rect, radius);
  drawWithin(context, outline, rect, (layer) => drawPicture(layer, tile, rect));
  context.restore();
}

/** A screenshot for the live preview, drawn at the preview's scale. */
export async function renderPreviewTile(
  input: TemplateRenderInput,
  resources: RenderResources,
  wantedScale: number,
): Promise<OffscreenCanvas> {
  const scale = Math.max(wantedScale, LEAST_PREVIEW_SCALE);
  await loadTemplate(input, resources, scale, false);
  const tile = renderContext("jpeg");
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

/** The row is resolved for the language; `shown` holds the ids of the screenshots on the sheet. */
export async function renderShowcase(
  row: ScreenshotRow,
  shown: ReadonlySet<string>,
  localeCode: string,
  config: ShowcaseExportConfig,
  resources: RenderResources,
): Promise<RenderedShowcase> {
  const templates = row.templates.filter(({ id }) => shown.has(id));
  const layout = ShowcaseLayout.make({ ...row, templates }, config);
  const { width, height } = ShowcaseLayout.outputSize(layout, config.maxOutputDimension);
  if (width * height > MOST_PIXELS) throw new Error(TOO_LARGE);
  const sheet = renderContext("png");
  resizeSurface(sheet, width, height);
  await loadShowcaseBackground(config, resources);
  // Each side by itself: they are rounded, and the background must cover the last pixels.
  sheet.scale(width / layout.totalWidth, height / layout.totalHeight);
  paintShowcaseBackground(sheet, config, layout, resources);

  const tile = renderContext("png");
  const size = { width: row.templateWidth, height: row.templateHeight };
  const missing = new Set<string>();
  for (const [place, template] of templates.entries()) {
    // Drawn from the whole row: what reaches in from a neighbour that isn't shown stays.
    const input = { row, index: row.templates.indexOf(template), localeCode };
    for (const name of await renderTemplate(tile, input, resources)) missing.add(name);
    paintShowcaseTile(sheet, tile.canvas, place, size, layout);
    await nextTurn();
  }
  return { image: await encodeRender(sheet, "png"), missing: [...missing] };
}
