import type { DrawingContext } from "./DrawingContext.ts";

/** A canvas in memory for drawing and measuring document content. */
export type DrawingSurface = OffscreenCanvasRenderingContext2D;

/**
 * Workers draw what becomes files: in memory, since each would get other pixels from a graphics card
 * that it has to wait for.
 */
const IS_WORKER = !("document" in globalThis);

export function drawingSurface(
  width: number,
  height: number,
  settings?: CanvasRenderingContext2DSettings,
): DrawingSurface {
  const context = new OffscreenCanvas(1, 1).getContext("2d", {
    willReadFrequently: IS_WORKER,
    ...settings,
  });
  if (!context) throw new Error("2D canvas unavailable");
  resizeSurface(context, width, height);
  return context;
}

/**
 * Empties the surface and gives it another size, in whole pixels. Its language and direction are
 * fixed, so that line metrics and glyph fallback don't follow the language of the interface.
 */
export function resizeSurface(context: DrawingContext, width: number, height: number): void {
  context.canvas.width = width;
  context.canvas.height = height;
  // Every new size brings back the first state.
  context.lang = "en";
  context.direction = "ltr";
}

/** A transparent surface of its own that holds so many pixels, or parts of them, and at least one. */
export function scratchSurface(width: number, height: number): DrawingSurface {
  return drawingSurface(Math.max(1, Math.ceil(width)), Math.max(1, Math.ceil(height)));
}

/** Frees the pixels at once; those of a strip can take 650 MB. */
export function releaseSurface({ canvas }: DrawingSurface): void {
  canvas.width = 0;
  canvas.height = 0;
}
