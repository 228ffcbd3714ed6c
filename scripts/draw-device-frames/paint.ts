import type { Rect } from "../../src/domain/core/geometry.ts";
import { continuousRoundedRect } from "../../src/render/continuousRoundedRect.ts";
import type { CornerRadii } from "../../src/render/continuousRoundedRect.ts";

/** sRGB components from 0 to 1. */
export type Rgb = readonly [red: number, green: number, blue: number];
export type Paint = string | CanvasGradient;

export function css([red, green, blue]: Rgb, opacity = 1): string {
  const byte = (value: number) => Math.round(Math.min(Math.max(value, 0), 1) * 255);
  return `rgba(${byte(red)}, ${byte(green)}, ${byte(blue)}, ${opacity})`;
}

export function mix(from: Rgb, to: Rgb, share: number): Rgb {
  const component = (index: 0 | 1 | 2) => from[index] + (to[index] - from[index]) * share;
  return [component(0), component(1), component(2)];
}

export function scaled([red, green, blue]: Rgb, factor: number): Rgb {
  return [red * factor, green * factor, blue * factor];
}

export function inset(rect: Rect, amount: number): Rect {
  return {
    x: rect.x + amount,
    y: rect.y + amount,
    width: rect.width - 2 * amount,
    height: rect.height - 2 * amount,
  };
}

export function fillRounded(
  surface: CanvasRenderingContext2D,
  rect: Rect,
  radii: CornerRadii,
  paint: Paint,
): void {
  surface.beginPath();
  continuousRoundedRect(surface, rect, radii);
  surface.fillStyle = paint;
  surface.fill();
}

export function fillCircle(
  surface: CanvasRenderingContext2D,
  x: number,
  y: number,
  radius: number,
  paint: Paint,
): void {
  surface.beginPath();
  surface.arc(x, y, radius, 0, 2 * Math.PI);
  surface.fillStyle = paint;
  surface.fill();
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

export interface Shadow {
  readonly blur: number;
  readonly offsetY: number;
  readonly opacity: number;
}

/** What `draw` paints casts a black shadow. */
export function castShadow(
  surface: CanvasRenderingContext2D,
  { blur, offsetY, opacity }: Shadow,
  draw: () => void,
): void {
  // Shadows are measured in pixels of the surface, whatever its transform.
  const scale = surface.getTransform().a;
  surface.save();
  surface.shadowColor = `rgba(0, 0, 0, ${opacity})`;
  surface.shadowBlur = blur * scale;
  surface.shadowOffsetY = offsetY * scale;
  draw();
  surface.restore();
}
