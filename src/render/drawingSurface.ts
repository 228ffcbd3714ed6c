import type { DrawingContext } from "./DrawingContext.ts";

/** A canvas in memory for drawing and measuring document content. */
export type DrawingSurface = OffscreenCanvasRenderingContext2D;

const inMemory = new WeakSet<DrawingContext>();

export function drawingSurface(
  width: number,
  height: number,
  settings?: CanvasRenderingContext2DSettings,
): DrawingSurface {
  const context = new OffscreenCanvas(1, 1).getContext("2d", settings);
  if (!context) throw new Error("2D canvas unavailable");
  if (settings?.willReadFrequently) inMemory.add(context);
  resizeSurface(context, width, height);
  return context;
}

/**
 * Empties the surface and gives it another size, in whole pixels. Its language and direction are
 * fixed, so that line metrics and glyph fallback don't follow the language of the interface.
 */
export function resizeSurface(context: DrawingContext, width: number, height: number): void {
  const { canvas } = context;
  if (canvas.width === width && canvas.height === height) {
    // The same size given anew would take fresh memory.
    context.reset();
  } else {
    canvas.width = width;
    canvas.height = height;
  }
  // Every new size brings back the first state.
  context.lang = "en";
  context.direction = "ltr";
}

/**
 * A transparent surface that holds so many pixels, or parts of them, and at least one. For a part of
 * another drawing it lies where that does: what is read back would else change with the moment at
 * which the browser takes a surface off the graphics card.
 */
export function scratchSurface(
  width: number,
  height: number,
  drawing?: DrawingContext,
): DrawingSurface {
  const size = [width, height].map((side) => Math.max(1, Math.ceil(side))) as [number, number];
  return drawingSurface(...size, { willReadFrequently: drawing && isInMemory(drawing) });
}

/** Whether it is a surface that was made to be read back. */
export function isInMemory(context: DrawingContext): boolean {
  return inMemory.has(context);
}

/** Frees the pixels at once; those of a strip can take 650 MB. */
export function releaseSurface({ canvas }: DrawingSurface): void {
  canvas.width = 0;
  canvas.height = 0;
}
