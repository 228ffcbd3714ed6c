/** Metal under the lamps of a photo studio, as the surfaces of every device show it. */
import type { Rect } from "#domain/core/geometry.ts";
import { continuousRoundedRect, insetRadii } from "#render/continuousRoundedRect.ts";
import type { CornerRadii } from "#render/continuousRoundedRect.ts";
import { inset } from "#render/paint/rects.ts";
import { outlinePoints } from "./outline.ts";
import { css, gradient, mix, scaled } from "./paint.ts";
import type { Rgb } from "./paint.ts";

export interface Metal {
  readonly color: Rgb;
  /** 0 for a blasted surface, 1 for a polished one. */
  readonly polish: number;
}

/** x to the right, y down, z to the viewer. */
interface Direction {
  readonly x: number;
  readonly y: number;
  readonly z: number;
}

/**
 * A bright strip on either side of the device, fading toward its ends, a wide soft lamp above, and
 * darkness behind it. `height` is 0 at the top of the device and 1 at its foot.
 */
function studioLight({ x, y, z }: Direction, height: number, polish: number): number {
  const lamp = (distance: number, width: number) => Math.exp(-((distance / width) ** 2));
  const width = 0.42 - 0.2 * polish;
  const sides = lamp(Math.abs(x) - 0.92, width) * lamp(height - 0.38, 0.6);
  const above = lamp(-y - 0.85, width + 0.1);
  const floor = lamp(y - 0.9, 0.5);
  const behind = Math.max(-z, 0);
  return 0.72 + 0.42 * sides + 0.5 * above + 0.12 * floor - 0.5 * behind;
}

/** The colour of a spot of metal that faces `normal`. */
export function litMetal({ color, polish }: Metal, normal: Direction, height = 0.4): Rgb {
  const reflected = {
    x: 2 * normal.z * normal.x,
    y: 2 * normal.z * normal.y,
    z: 2 * normal.z * normal.z - 1,
  };
  const light = studioLight(reflected, height, polish);
  const glare = Math.max(light - 0.85, 0) * (0.5 + 0.5 * polish);
  return mix(scaled(color, Math.min(light, 1)), [1, 1, 1], Math.min(glare, 0.85));
}

/**
 * Paints the rim of a metal body seen from the front: over `width` its surface bends from facing
 * sideways to facing the viewer.
 */
export function paintRim(
  surface: CanvasRenderingContext2D,
  rect: Rect,
  radii: CornerRadii,
  width: number,
  metal: Metal,
): void {
  const points = outlinePoints(rect, radii);
  const centerX = rect.x + rect.width / 2;
  const centerY = rect.y + rect.height / 2;
  // Every layer covers the ones before it up to the inner edge, so that no seams show.
  for (let depth = 0; depth < width; depth += 0.5) {
    const sideways = 1 - (depth + 0.25) / width;
    const facing = Math.sqrt(1 - sideways * sideways);
    const stops = points
      .map((point) => {
        const normal = { x: point.normalX * sideways, y: point.normalY * sideways, z: facing };
        return {
          turn: turnOf(point.x - centerX, point.y - centerY),
          color: css(litMetal(metal, normal, (point.y - rect.y) / rect.height)),
        };
      })
      .toSorted((a, b) => a.turn - b.turn);
    const paint = surface.createConicGradient(0, centerX, centerY);
    paint.addColorStop(0, stops[0]!.color);
    for (const { turn, color } of stops) paint.addColorStop(turn, color);
    paint.addColorStop(1, stops[0]!.color);

    surface.beginPath();
    continuousRoundedRect(surface, inset(rect, depth), insetRadii(radii, depth));
    continuousRoundedRect(surface, inset(rect, width), insetRadii(radii, width));
    surface.fillStyle = paint;
    surface.fill("evenodd");
  }
}

/**
 * Metal that bends across or down `rect`: at either end `slope` tells how far it faces to the right
 * or down there, from -1 to 1.
 */
export function bentMetal(
  surface: CanvasRenderingContext2D,
  rect: Rect,
  direction: "across" | "down",
  metal: Metal,
  slope: readonly [from: number, to: number],
): CanvasGradient {
  const steps = 16;
  const stops = Array.from({ length: steps + 1 }, (_, index) => {
    const location = index / steps;
    const sideways = slope[0] + (slope[1] - slope[0]) * location;
    const facing = Math.sqrt(1 - sideways * sideways);
    const normal =
      direction === "across" ? { x: sideways, y: 0, z: facing } : { x: 0, y: sideways, z: facing };
    return [location, css(litMetal(metal, normal))] as const;
  });
  return gradient(surface, rect, direction, stops);
}

/** The share of a whole turn, clockwise from the right. */
function turnOf(x: number, y: number): number {
  const turn = Math.atan2(y, x) / (2 * Math.PI);
  return turn < 0 ? turn + 1 : turn;
}
