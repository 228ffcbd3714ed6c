import type { Rect } from "#domain/core/geometry.ts";
import type { DrawingContext } from "../DrawingContext.ts";
import { releaseSurface, scratchSurface } from "../drawingSurface.ts";
import { shownArea } from "./drawAsLayer.ts";

/** How many pixels become one, along each side. */
const FINENESS = 4;

/** They take 64 MB. A larger drawing is made in bands. */
const MOST_PIXELS = 2 ** 24;

/**
 * Draws in finer pixels and joins these: what has hard edges then gets soft ones. `reach` is the part of
 * the current coordinates that the drawing can touch.
 */
export function drawFinely(
  context: DrawingContext,
  reach: Rect,
  draw: (target: DrawingContext) => void,
): void {
  const { x, y, width, height } = shownArea(context, reach);
  if (width <= 0 || height <= 0) return;
  const band = Math.min(height, Math.max(1, Math.floor(MOST_PIXELS / FINENESS ** 2 / width)));
  for (let top = y; top < y + height; top += band) {
    const fine = scratchSurface(width * FINENESS, band * FINENESS, context);
    fine.scale(FINENESS, FINENESS);
    fine.translate(-x, -top);
    const { a, b, c, d, e, f } = context.getTransform();
    fine.transform(a, b, c, d, e, f);
    draw(fine);
    context.save();
    context.resetTransform();
    context.imageSmoothingQuality = "high";
    context.drawImage(fine.canvas, x, top, width, band);
    context.restore();
    releaseSurface(fine);
  }
}
