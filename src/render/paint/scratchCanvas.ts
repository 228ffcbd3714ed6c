import { renderCanvas } from "../fonts/renderCanvas.ts";

/** A transparent drawing surface of its own, at least one pixel each way. */
export function scratchCanvas(width: number, height: number): CanvasRenderingContext2D {
  const canvas = renderCanvas();
  canvas.width = Math.max(1, Math.ceil(width));
  canvas.height = Math.max(1, Math.ceil(height));
  const context = canvas.getContext("2d");
  if (!context) throw new Error("2D canvas unavailable");
  return context;
}
