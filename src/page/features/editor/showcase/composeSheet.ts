import type { ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";
import type { ShowcaseExportConfig } from "#domain/export/ShowcaseExportConfig.ts";
import type { ShowcaseLayout } from "#domain/export/ShowcaseLayout.ts";
import { paintShowcaseBackground, paintShowcaseTile } from "#render/exports/paintShowcase.ts";
import type { RenderResources } from "#render/RenderResources.ts";
import type { Tiles } from "./useTiles.ts";

export interface SheetPreview {
  /** The row with just the screenshots that the sheet shows. */
  readonly row: ScreenshotRow;
  readonly config: ShowcaseExportConfig;
  readonly layout: ShowcaseLayout;
  readonly tiles: Tiles;
  readonly sheetRes: RenderResources;
  /** The surface's pixels to a unit of the layout. */
  readonly pixelScale: number;
}

/** Paints the sheet as its export will, from screenshots that are drawn already. */
export function composeSheet(surface: HTMLCanvasElement, preview: SheetPreview): void {
  const { row, config, layout, tiles, sheetRes, pixelScale } = preview;
  const context = surface.getContext("2d");
  if (!context) return;
  const width = Math.round(layout.totalWidth * pixelScale);
  const height = Math.round(layout.totalHeight * pixelScale);
  if (surface.width !== width) surface.width = width;
  if (surface.height !== height) surface.height = height;
  context.reset();
  context.scale(width / layout.totalWidth, height / layout.totalHeight);
  paintShowcaseBackground(context, config, layout, sheetRes);
  const size = { width: row.templateWidth, height: row.templateHeight };
  for (const [place, { id }] of row.templates.entries()) {
    const tile = tiles.get(id);
    if (tile) paintShowcaseTile(context, tile, place, size, layout);
  }
}
