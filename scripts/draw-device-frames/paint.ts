/*
 * Colours stay plain fractions while they are mixed and scaled, and become canvas strings in `css`
 * at the end. Intermediate results may therefore exceed 1 without losing anything before that.
 */
import type { Rect } from "#domain/core/geometry.ts";

/** sRGB components from 0 to 1. */
export type Rgb = readonly [red: number, green: number, blue: number];

/**
 * Clamps before rounding, so a component lit to 1.2 becomes 255 and 0.5 becomes 128. Opacity
 * passes through as given.
 */
export function css([red, green, blue]: Rgb, opacity = 1): string {
  const byte = (value: number) => Math.round(Math.min(Math.max(value, 0), 1) * 255);
  return `rgba(${byte(red)}, ${byte(green)}, ${byte(blue)}, ${opacity})`;
}

/**
 * `share` is not clamped: 0 gives `from`, 1 gives `to`, and 0.2 toward 1 at 0.25 gives 0.4.
 */
export function mix(from: Rgb, to: Rgb, share: number): Rgb {
  const component = (index: 0 | 1 | 2) => from[index] + (to[index] - from[index]) * share;
  return [component(0), component(1), component(2)];
}

export function scaled([red, green, blue]: Rgb, factor: number): Rgb {
  return [red * factor, green * factor, blue * factor];
}

/** A gradient from the left edge of `rect` to its right one, or from its top to its bottom. */
export function gradient(
  surface: CanvasRenderingContext2D,
  rect: Rect,
  direction: "across" | "down",
  stops: readonly (readonly [location: number, color: string])[],
): CanvasGradient {
  const { x, y, width, height } = rect;
  const [toX, toY] = direction === "across" ? [x + width, y] : [x, y + height];
  const paint = surface.createLinearGradient(x, y, toX, toY);
  for (const [location, color] of stops) paint.addColorStop(location, color);
  return paint;
}
