import type { DrawingContext } from "../DrawingContext.ts";

/**
 * Adds a rectangle with circular corners, the radius held within half of each side, to a path
 * object, or begins a new path of a drawing context with it.
 */
export function roundedRectPath(
  target: DrawingContext | Path2D,
  x: number,
  y: number,
  width: number,
  height: number,
  radius: number,
): void {
  if ("beginPath" in target) target.beginPath();
  const corner = Math.max(0, Math.min(radius, width / 2, height / 2));
  target.roundRect(x, y, Math.max(width, 0), Math.max(height, 0), corner);
}
