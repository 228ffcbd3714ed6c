/*
 * Draws a small sheet with the given proportions and a tile for each screenshot of the sample row.
 * The tiles are first sized to fill the width, then scaled down together if they are too high, and
 * centred. Padding, spacing and corner radius come from the export settings, so the thumbnail
 * changes with them.
 */
import type { ReactElement } from "react";
import type { ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";
import type { ShowcaseExportConfig } from "#domain/export/ShowcaseExportConfig.ts";
import { ShowcaseLayout } from "#domain/export/ShowcaseLayout.ts";

interface PresetThumbnailProps {
  readonly aspect: number;
  readonly isSelected: boolean;
  readonly sampleRow: ScreenshotRow | undefined;
  readonly config: ShowcaseExportConfig;
}

/**
 * The height is fixed and the width follows from the proportions: an aspect of 2 gives 72 by 36.
 */
const HEIGHT = 36;

/** How the screenshots would lie on a sheet of these proportions, in small. */
export function PresetThumbnail(props: PresetThumbnailProps): ReactElement {
  const { aspect, isSelected, sampleRow, config } = props;
  const width = HEIGHT * aspect;
  // What remains in tile is the width and height that all tiles share, spread onto each rect
  // below.
  const { places, radius, ...tile } = tilesOf(width, sampleRow, config);
  return (
    <svg aria-hidden width={width} height={HEIGHT} fill="currentColor">
      <rect
        x={0.5}
        y={0.5}
        width={width - 1}
        height={HEIGHT - 1}
        rx={4}
        fillOpacity={isSelected ? 0.18 : 0.06}
        stroke="currentColor"
        strokeOpacity={isSelected ? 0.7 : 0.35}
      />
      {places.map(([x, y]) => (
        <rect
          key={`${x},${y}`}
          x={x}
          y={y}
          {...tile}
          rx={radius}
          fillOpacity={isSelected ? 0.85 : 0.45}
        />
      ))}
    </svg>
  );
}

/** A rough likeness of the real layout: at this size its margins would hardly be seen. */
function tilesOf(width: number, row: ScreenshotRow | undefined, config: ShowcaseExportConfig) {
  // Without a sample row, or with an empty one, a single tile is drawn.
  const count = Math.max(1, row?.templates.length ?? 1);
  const lines = ShowcaseLayout.gridRows(count);
  const columns = count / lines;
  const aspect = row && row.templateHeight > 0 ? row.templateWidth / row.templateHeight : 0.5;

  // Only 60% of the set padding is used, but at least 2 units a side: 5% of the height would be
  // 1.08 and becomes 2.
  const padding = (config.paddingPercent / 100) * 0.6;
  const roomX = Math.max(0, width - 2 * Math.max(2, width * padding));
  const roomY = Math.max(0, HEIGHT - 2 * Math.max(2, HEIGHT * padding));
  const gapX = (roomX * config.spacingPercent) / 100;
  const gapY = (roomY * config.spacingPercent) / 100;

  const fullWidth = Math.max(1, (roomX - gapX * (columns - 1)) / columns);
  // An aspect of 0 comes from a template width of 0 and would divide by zero.
  const fullHeight = aspect === 0 ? fullWidth * 1.6 : fullWidth / aspect;
  const totalHeight = lines * fullHeight + (lines - 1) * gapY;
  // Never enlarges. A single tile of aspect 0.5 in a room of 32 by 32 is first 32 by 64, so it
  // shrinks by 0.5 to 16 by 32. The gaps shrink by the same factor below.
  const shrink = Math.min(1, roomY / totalHeight);

  const size = { width: fullWidth * shrink, height: fullHeight * shrink };
  const stepX = size.width + gapX * shrink;
  const stepY = size.height + gapY * shrink;
  // Half of what the whole block of tiles leaves free, so it is centred; the same goes for the
  // top.
  const left = (width - (columns - 1) * stepX - size.width) / 2;
  const top = (HEIGHT - (lines - 1) * stepY - size.height) / 2;
  const places = Array.from({ length: count }, (_, index) => {
    const line = Math.floor(index / columns);
    return [left + (index % columns) * stepX, top + line * stepY] as const;
  });
  return {
    ...size,
    places,
    radius: Math.max(0.5, (size.height * config.cornerRadiusPercent) / 100),
  };
}
