import type { Size } from "../core/geometry.ts";
import { roundedHalfAway } from "../core/numbers.ts";
import type { ScreenshotRow } from "../document/rows/ScreenshotRow.ts";
import type { ShowcaseExportConfig } from "./ShowcaseExportConfig.ts";

/** Where the screenshots of a showcase sheet lie, in pixels of the screenshots. */
export interface ShowcaseLayout {
  readonly totalWidth: number;
  readonly totalHeight: number;
  /** Screenshots in a line. */
  readonly columns: number;
  /** The room between the sheet's edges and the first screenshot. */
  readonly horizontalPadding: number;
  readonly verticalPadding: number;
  /** The room between neighbours, across and down. */
  readonly spacing: number;
  readonly cornerRadius: number;
  readonly shadowRadius: number;
  readonly shadowY: number;
}

export const ShowcaseLayout = { make, gridRows, outputSize };

/** The layout of a row that holds just the screenshots to show. */
function make(row: ScreenshotRow, config: ShowcaseExportConfig): ShowcaseLayout {
  const { templateWidth: width, templateHeight: height, templates } = row;
  const { aspectRatio } = config;
  const lines = gridRows(templates.length);
  const columns = templates.length / lines;

  const spacing = roundedHalfAway((width * config.spacingPercent) / 100);
  const shadowRadius = roundedHalfAway(height * 0.02);
  const shadowY = roundedHalfAway(height * 0.008);
  const contentWidth = columns * width + (columns - 1) * spacing;
  const contentHeight = lines * height + (lines - 1) * spacing;

  const side = roundedHalfAway((width * config.paddingPercent) / 100);
  const top = roundedHalfAway((height * config.paddingPercent) / 200);
  const leastWidth = contentWidth + 2 * side;
  const leastHeight = contentHeight + top + Math.max(top, shadowRadius + shadowY);
  const isTooWide = leastWidth / leastHeight > aspectRatio;
  const totalWidth = isTooWide ? leastWidth : roundedHalfAway(leastHeight * aspectRatio);
  const totalHeight = isTooWide ? roundedHalfAway(leastWidth / aspectRatio) : leastHeight;

  return {
    totalWidth,
    totalHeight,
    columns,
    horizontalPadding: roundedHalfAway((totalWidth - contentWidth) / 2),
    verticalPadding: roundedHalfAway((totalHeight - contentHeight) / 2),
    spacing,
    cornerRadius: roundedHalfAway((height * config.cornerRadiusPercent) / 100),
    shadowRadius,
    shadowY,
  };
}

/** Eight screenshots and more lie in two lines when their number is even. */
function gridRows(count: number): 1 | 2 {
  return count >= 8 && count % 2 === 0 ? 2 : 1;
}

/** A sheet is scaled down to a longest side, never up; 0 keeps its full size. */
function outputScale({ totalWidth, totalHeight }: ShowcaseLayout, longestSide: number): number {
  const longEdge = Math.max(totalWidth, totalHeight);
  return longestSide <= 0 || longEdge <= longestSide ? 1 : longestSide / longEdge;
}

/** The size of the written picture. */
function outputSize(layout: ShowcaseLayout, longestSide: number): Size {
  const scale = outputScale(layout, longestSide);
  return {
    width: roundedHalfAway(layout.totalWidth * scale),
    height: roundedHalfAway(layout.totalHeight * scale),
  };
}
