import type { DrawingContext } from "../DrawingContext.ts";

/**
 * Fills a surface around the painted box, given in pixels, with the outermost pixels of the box: a
 * blur then finds the picture's own colours beyond its edges.
 */
export function continueEdges(
  context: DrawingContext,
  left: number,
  top: number,
  right: number,
  bottom: number,
): void {
  const { canvas } = context;
  // Only pixels that the box covers whole.
  const [firstX, firstY] = [Math.ceil(left), Math.ceil(top)];
  const [endX, endY] = [Math.floor(right), Math.floor(bottom)];
  context.save();
  context.resetTransform();
  context.imageSmoothingEnabled = false;
  const stretch = (
    from: readonly [x: number, y: number, width: number, height: number],
    to: readonly [x: number, y: number, width: number, height: number],
  ) => {
    if (to[2] <= 0 || to[3] <= 0) return;
    context.clearRect(...to);
    context.drawImage(canvas, ...from, ...to);
  };
  const { width, height } = canvas;
  stretch([firstX, 0, 1, height], [0, 0, firstX, height]);
  stretch([endX - 1, 0, 1, height], [endX, 0, width - endX, height]);
  stretch([0, firstY, width, 1], [0, 0, width, firstY]);
  stretch([0, endY - 1, width, 1], [0, endY, width, height - endY]);
  context.restore();
}
