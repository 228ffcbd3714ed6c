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
  const touched = boundsOf(reach, context.getTransform());
  const left = Math.floor(Math.max(touched.left, Math.min(0, -blurReach - shadowOffsetX)));
  const top = Math.floor(Math.max(touched.top, Math.min(0, -blurReach - shadowOffsetY)));
  const right = Math.ceil(
    Math.min(touched.right, canvas.width + Math.max(0, blurReach - shadowOffsetX)),
  );
  const bottom = Math.ceil(
    Math.min(touched.bottom, canvas.height + Math.max(0, blurReach - shadowOffsetY)),
  );
  return { x: left, y: top, width: right - left, height: bottom - top };
}

/** The area with all that lies beside it, unless that takes too much memory. */
function inFullWidth(area: Rect, context: DrawingContext, reach: Rect): Rect {
  const { left, right } = boundsOf(reach, context.getTransform());
  const x = Math.floor(left);
  const width = Math.ceil(right) - x;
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
