import type { ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";
import type { ShowcaseExportConfig } from "#domain/export/ShowcaseExportConfig.ts";
import { renderShowcase } from "#render/exports/renderShowcase.ts";
import type { RenderResources } from "#render/RenderResources.ts";
import type { ExportResources, RenderedImage } from "../export/exportSession.ts";
import { rowForRender, saveImage } from "../export/templateImages.ts";
import type { EditorStore } from "../store/EditorStore.ts";

/** The sheet of `shown`'s screenshots, each drawn from the whole row, as the language shows it. */
export function showcaseOfRow(
  row: ScreenshotRow,
  shown: ScreenshotRow,
  localeCode: string,
  config: ShowcaseExportConfig,
  resources: RenderResources,
  signal?: AbortSignal,
): Promise<RenderedImage> {
  const shownIds = new Set(shown.templates.map(({ id }) => id));
  return renderShowcase(row, shownIds, localeCode, config, resources, signal);
}

/** Saves one row's sheet where the user says. */
export async function saveShowcaseImage(
  store: EditorStore,
  resources: ExportResources,
  shown: ScreenshotRow,
  localeCode: string,
  config: ShowcaseExportConfig,
): Promise<void> {
  await saveImage(store, resources, shown.label, "the showcase image", async () => {
    const row = rowForRender(store, shown.id, localeCode);
    return row && showcaseOfRow(row, shown, localeCode, config, resources);
  });
}
