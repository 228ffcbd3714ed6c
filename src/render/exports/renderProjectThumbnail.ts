import { ProjectData } from "#domain/document/ProjectData.ts";
import type { ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";
import { LocaleService } from "#domain/localization/LocaleService.ts";
import { releaseSurface, resizeSurface } from "../drawingSurface.ts";
import { nextTurn } from "../nextTurn.ts";
import type { RenderResources } from "../RenderResources.ts";
import { createResourceLoader } from "../resources/ResourceLoader.ts";
import { drawTemplate } from "../templates/drawTemplate.ts";
import { loadFirstScreenshot } from "../templates/loadFirstScreenshot.ts";
import { loadTemplate, renderContext } from "../templates/renderTemplate.ts";
import { isDrawnSoon } from "./isDrawnSoon.ts";
import { thumbnailLayout, type ThumbnailLayout } from "./thumbnailLayout.ts";

const LEAST_PICTURE_EDGE = 900;

/**
 * The project's first row with screenshots as a PNG file, in the language that was shown when it was
 * saved; undefined when there is nothing to draw, or when drawing it would hold up the page. The project's
 * fonts are registered only meanwhile.
 */
export async function renderProjectThumbnail(
  projectId: string,
  data: ProjectData,
  signal: AbortSignal,
): Promise<Blob | undefined> {
  signal.throwIfAborted();
  const row = data.rows.find(({ templates }) => templates.length > 0);
  const layout = row && thumbnailLayout(row);
  if (!layout) return undefined;
  const state = ProjectData.resolvedLocaleState(data);
  const localeCode = state.activeLocaleCode;
  const shown = LocaleService.resolveRow(row, localeCode, state);

  const loader = createResourceLoader(
    projectId,
    () => host.listProjectResources(projectId),
    Math.max(layout.width, layout.height, LEAST_PICTURE_EDGE),
  );
  signal.addEventListener("abort", loader.deactivate);
  try {
    const picture = await drawStrip(shown, localeCode, layout, loader, signal);
    // What the canvas loads once is kept: the project then opens as fast as one that was open before.
    // Nothing waits for it: what no worker can begin at once is given up with the loader.
    loadFirstScreenshot(data, loader);
    return picture;
  } finally {
    signal.removeEventListener("abort", loader.deactivate);
    loader.deactivate();
  }
}

async function drawStrip(
  row: ScreenshotRow,
  localeCode: string,
  { scale, tileWidth, width, height }: ThumbnailLayout,
  resources: RenderResources,
  signal: AbortSignal,
): Promise<Blob | undefined> {
  const strip = renderContext("preview");
  const tile = renderContext("preview");
  resizeSurface(strip, width, height);
  resizeSurface(tile, tileWidth, height);
  try {
    for (const index of row.templates.keys()) {
      const input = { row, index, localeCode };
      await loadTemplate(input, resources, scale);
      signal.throwIfAborted();
      if (!(await isDrawnSoon(input, resources, scale))) return undefined;
      signal.throwIfAborted();
      tile.fillStyle = "#fff";
      tile.fillRect(0, 0, tileWidth, height);
      drawTemplate(tile, input, resources, scale, true);
      strip.drawImage(tile.canvas, index * tileWidth, 0);
      await nextTurn();
      signal.throwIfAborted();
    }
    const png = await strip.canvas.convertToBlob();
    signal.throwIfAborted();
    return png;
  } finally {
    releaseSurface(strip);
    releaseSurface(tile);
  }
}
