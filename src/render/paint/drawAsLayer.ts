import type { Rect, Size } from "#domain/core/geometry.ts";
import type { DrawingContext } from "../DrawingContext.ts";
import { boundsOf } from "./modelSpace.ts";
import {
  type DrawingSurface,
  isInMemory,
  resizeSurface,
  scratchSurface,
} from "../drawingSurface.ts";

/**
 * The surfaces at rest, of each kind. Open layers have taken theirs out, so there is one for each
 * depth.
 */
const layerPools = { inMemory: [] as DrawingSurface[], usual: [] as DrawingSurface[] };

/** How many times more pixels a surface may have than the layer that it is reused for. */
const MAX_SPARE = 4;

/** A blur is twice its standard deviation, and three deviations hold all that shows. */
export const REACH_PER_BLUR = 1.5;

/** A band across ten full-size screenshots has fewer. */
const MOST_PIXELS = 2 ** 25;

/**
 * Draws through a surface of its own, so that the opacity, the shadow and the compositing set on
 * `context` act once, on the joined pixels. `reach` is the part of the current coordinates that
 * the drawing can touch: only its pixels are drawn, cleared and composited.
 *
 * Browsers shift a slanting edge a little, as far as its next corner, where the side of a layer cuts
 * it. With `isWhole` the layer holds the drawing's full width, so that neighbouring screenshots join:
 * theirs would be cut at different places.
 */
export function drawAsLayer(
  context: DrawingContext,
  reach: Rect,
  draw: (layer: DrawingContext) => void,
  isWhole = false,
): void {
  const shown = shownArea(context, reach);
  if (shown.width <= 0 || shown.height <= 0) return;
  const area = isWhole ? inFullWidth(shown, context, reach) : shown;

  const pool = isInMemory(context) ? layerPools.inMemory : layerPools.usual;
  const layer = clearedLayer(context, pool.pop(), area);
  layer.save();
  layer.translate(-area.x, -area.y);
  layer.transform(...linear(context.getTransform()));
  draw(layer);
  layer.restore();

  context.save();
  context.resetTransform();
  const { x, y, width, height } = shown;
  context.drawImage(layer.canvas, x - area.x, 0, width, height, x, y, width, height);
  context.restore();
  // A layer whose drawing failed is left to be collected, with whatever state it was in.
  pool.push(layer);
}

/**
 * The whole pixels that the drawing needs: what the surface shows, and around it what casts a
 * shadow into the surface. Cut at the edge itself, a shadow would fade towards the edge and two
 * neighbouring screenshots would not join.
 */
export function shownArea(context: DrawingContext, reach: Rect): Rect {
  const { canvas, shadowOffsetX, shadowOffsetY } = context;
  const blurReach = REACH_PER_BLUR * context.shadowBlur;
  const { left, top, right, bottom } = boundsOf(reach, context.getTransform());
  const columns = shownRange(left, right, canvas.width, blurReach, shadowOffsetX);
  const lines = shownRange(top, bottom, canvas.height, blurReach, shadowOffsetY);
  return { x: columns.start, y: lines.start, width: columns.length, height: lines.length };
}

/** What shows, along one axis, of what lies between two places on or beside the surface. */
function shownRange(
  from: number,
  to: number,
  pixels: number,
  blurReach: number,
  shadowOffset: number,
): { start: number; length: number } {
  const start = Math.floor(Math.max(from, Math.min(0, -blurReach - shadowOffset)));
  const end = Math.ceil(Math.min(to, pixels + Math.max(0, blurReach - shadowOffset)));
  if (end <= start) return { start, length: 0 };
  // Browsers leave out the shadow of a picture that lies farther away than two deviations.
  const [first, last] = [Math.floor(pixels - shadowOffset), Math.ceil(-shadowOffset)];
  return { start: Math.min(start, first), length: Math.max(end, last) - Math.min(start, first) };
}

/** The area with all that lies beside it, unless that takes too much memory. */
function inFullWidth(area: Rect, context: DrawingContext, reach: Rect): Rect {
  const { left, right } = boundsOf(reach, context.getTransform());
  const x = Math.min(area.x, Math.floor(left));
  const width = Math.max(area.x + area.width, Math.ceil(right)) - x;
  return width * area.height <= MOST_PIXELS ? { ...area, x, width } : area;
}

function clearedLayer(
  drawing: DrawingContext,
  layer: DrawingSurface | undefined,
  { width, height }: Size,
): DrawingSurface {
  // One that the graphics driver has lost would swallow what is drawn.
  if (!layer || layer.isContextLost()) return scratchSurface(width, height, drawing);
  const { canvas } = layer;
  const fits = canvas.width >= width && canvas.height >= height;
  // Soft edges depend on the size of the surface, and a file is to be the same each time.
  const mayBeLarger = !isInMemory(drawing);
  // Every layer costs the whole surface, so that of an export would slow down the editor's.
  if (mayBeLarger && fits && canvas.width * canvas.height <= MAX_SPARE * width * height) {
    layer.clearRect(0, 0, width, height);
  } else {
    resizeSurface(layer, width, height);
  }
  return layer;
}

function linear({ a, b, c, d, e, f }: DOMMatrix) {
  return [a, b, c, d, e, f] as const;
}
