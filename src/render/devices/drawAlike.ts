import type { Rect } from "#domain/core/geometry.ts";
import type { DrawingContext } from "../DrawingContext.ts";
import { scratchSurface } from "../drawingSurface.ts";
import { boundsOf } from "../paint/modelSpace.ts";

/** A zoom step draws all that is in view within a few frames; later on nobody asks for them. */
const KEPT_MS = 1000;

/** Devices of more sizes and colours than these hold are drawn anew each time. */
const MOST_PICTURES = 16;

/** Smaller differences of place don't show. */
const STEPS_PER_PIXEL = 64;

/** Pictures by their look and how they lie on the pixels; none yet of what was drawn only once. */
const pictures = new Map<string, OffscreenCanvas | undefined>();

/**
 * Draws a part of a device that many screenshots show alike. On the page's canvases it comes from a
 * picture of just the pixels that it covers there, made when it is drawn for the second time. What
 * isn't shown as it is drawn, files above all, never does.
 *
 * @param look all that the drawing depends on, besides the transform
 * @param reach the part of the current coordinates that the drawing can touch
 */
export function drawAlike(
  context: DrawingContext,
  look: readonly (string | number)[],
  reach: Rect,
  draw: (target: DrawingContext) => void,
): void {
  if (context.canvas instanceof OffscreenCanvas) {
    draw(context);
    return;
  }
  const { a, b, c, d, e, f } = context.getTransform();
  const stepsAcross = Math.round(e * STEPS_PER_PIXEL);
  const stepsDown = Math.round(f * STEPS_PER_PIXEL);
  // Whole pixels apart, it looks the same.
  const x = Math.floor(stepsAcross / STEPS_PER_PIXEL);
  const y = Math.floor(stepsDown / STEPS_PER_PIXEL);
  const within = [stepsAcross - x * STEPS_PER_PIXEL, stepsDown - y * STEPS_PER_PIXEL];
  const key = [...look, a, b, c, d, ...within].join(" ");
  if (!pictures.has(key)) {
    if (pictures.size === 0) setTimeout(() => pictures.clear(), KEPT_MS);
    if (pictures.size < MOST_PICTURES) pictures.set(key, undefined);
    draw(context);
    return;
  }

  const transform = new DOMMatrix([a, b, c, d, e - x, f - y]);
  const { left, top, right, bottom } = boundsOf(reach, transform);
  const [column, line] = [Math.floor(left), Math.floor(top)];
  let picture = pictures.get(key);
  if (!picture) {
    const surface = scratchSurface(right - column, bottom - line);
    surface.translate(-column, -line);
    surface.transform(a, b, c, d, e - x, f - y);
    draw(surface);
    picture = surface.canvas;
    pictures.set(key, picture);
  }
  context.save();
  context.resetTransform();
  context.drawImage(picture, x + column, y + line);
  context.restore();
}
