import type { ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";

/** A project's card shows this many pixels, covered by the row's screenshots side by side. */
const CARD = { width: 900, height: 675 };
const MAX_SIDE = 8192;
const MAX_AREA = 8e6;

export interface ThumbnailLayout {
  /** Pixels to a model unit. */
  readonly scale: number;
  readonly tileWidth: number;
  readonly width: number;
  readonly height: number;
}

/** Undefined for a row that can't be drawn: without screenshots, or far too long. */
export function thumbnailLayout(row: ScreenshotRow): ThumbnailLayout | undefined {
  const count = row.templates.length;
  const fullWidth = row.templateWidth * count;
  const fullHeight = row.templateHeight;
  if (!(fullWidth > 0 && fullHeight > 0) || !Number.isFinite(fullWidth + fullHeight)) {
    return undefined;
  }
  const scale = Math.min(
    1,
    Math.max(CARD.width / fullWidth, CARD.height / fullHeight),
    MAX_SIDE / fullWidth,
    MAX_SIDE / fullHeight,
    Math.sqrt(MAX_AREA / (fullWidth * fullHeight)),
  );
  const tileWidth = Math.max(1, Math.floor(row.templateWidth * scale));
  const height = Math.max(1, Math.floor(fullHeight * scale));
  const width = tileWidth * count;
  return width > MAX_SIDE ? undefined : { scale, tileWidth, width, height };
}
