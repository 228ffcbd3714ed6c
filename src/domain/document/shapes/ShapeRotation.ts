import type { Point, Rect } from "#domain/core/geometry.ts";

/**
 * The one convention for turned shapes: angles are in degrees, clockwise on screen with y growing
 * downward, about the centre of the shape's frame. A shape's own axes turn with it.
 */
export const ShapeRotation = { toLocal, toCanvas, canvasFrame };

function toLocal(vector: Point, degrees: number): Point {
  if (degrees === 0) return vector;
  const radians = (degrees * Math.PI) / 180;
  const [cos, sin] = [Math.cos(radians), Math.sin(radians)];
  return { x: vector.x * cos + vector.y * sin, y: vector.y * cos - vector.x * sin };
}

function toCanvas(vector: Point, degrees: number): Point {
  return toLocal(vector, -degrees);
}

/**
 * The unrotated frame that a shape turned by the angle needs to cover `local`, a rectangle in the
 * axes of `frame`, from its centre.
 */
function canvasFrame(local: Rect, frame: Rect, degrees: number): Rect {
  const { width, height } = local;
  const center = toCanvas({ x: local.x + width / 2, y: local.y + height / 2 }, degrees);
  return {
    x: frame.x + frame.width / 2 + center.x - width / 2,
    y: frame.y + frame.height / 2 + center.y - height / 2,
    width,
    height,
  };
}

/** The angle from 0 up to 360; a tiny fraction below 0 rounds to exactly 360. */
export function normalizedRotation(degrees: number): number {
  const remainder = degrees % 360;
  return remainder < 0 ? remainder + 360 : remainder;
}
