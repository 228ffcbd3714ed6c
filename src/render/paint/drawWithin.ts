import type { Rect } from "#domain/core/geometry.ts";
import type { DrawingContext } from "../DrawingContext.ts";
import { drawAsLayer } from "./drawAsLayer.ts";

/** Draws what lies within a path, with a soft edge; `bounds` hold the path. */
export function drawWithin(
  context: DrawingContext,
  path: Path2D,
  bounds: Rect,
  draw: (target: DrawingContext) => void,
): void {
  if (clipsSoftly(context)) {
    context.save();
    context.clip(path);
    draw(context);
    context.restore();
    return;
  }
  drawAsLayer(context, bounds, (layer) => {
    layer.save();
    draw(layer);
    layer.restore();
    layer.globalCompositeOperation = "destination-in";
    layer.fillStyle = "#000";
    layer.fill(path);
  });
}

/** The clip of an `OffscreenCanvas` has jagged edges, which only do where something covers them. */
function clipsSoftly(context: DrawingContext): boolean {
  return !(context.canvas instanceof OffscreenCanvas);
}
