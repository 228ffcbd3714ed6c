import type { Size } from "#domain/core/geometry.ts";
import { decimalValue } from "#domain/core/typedNumbers.ts";

/** A size in pixels. A square counts as portrait. */
export interface ScreenshotSize extends Size {
  /** An English text that names the devices of that size. */
  readonly subtitle?: string;
}

export const ScreenshotSize = { isLandscape, label, compactLabel, tag, oriented };

function isLandscape({ width, height }: ScreenshotSize): boolean {
  return width > height;
}

/** "1242×2688" */
function label({ width, height }: ScreenshotSize): string {
  return `${Math.trunc(width)}×${Math.trunc(height)}`;
}

function compactLabel(size: ScreenshotSize): string {
  return size.subtitle === undefined ? label(size) : `${label(size)} — ${size.subtitle}`;
}

/** "1242x2688": how settings, templates and tools name a size. */
function tag({ width, height }: ScreenshotSize): string {
  return `${Math.trunc(width)}x${Math.trunc(height)}`;
}

function oriented(size: ScreenshotSize, landscape: boolean): ScreenshotSize {
  return isLandscape(size) === landscape
    ? size
    : { ...size, width: size.height, height: size.width };
}

/** Reads "1242x2688". Fractions, zero and negative sides pass. */
export function parseSizeString(text: string): Size | undefined {
  const sides = text.split("x").map(decimalValue);
  const [width, height] = sides;
  return sides.length === 2 && width !== undefined && height !== undefined
    ? { width, height }
    : undefined;
}

/** The size as a key that ignores its orientation. */
export function portraitSizeKey(width: number, height: number): string {
  return `${Math.min(width, height)}x${Math.max(width, height)}`;
}
