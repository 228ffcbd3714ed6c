import type { Size } from "#domain/core/geometry.ts";
import { clamp } from "#domain/core/numbers.ts";
import { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import { roundedRectPath } from "../paint/roundedRectPath.ts";

/** The inner radius of a star as a share of its outer one. */
const STAR_INNER_RATIO = 0.382;
/** Beyond what a picture can show; a damaged document may ask for any number. */
const MOST_STAR_POINTS = 1000;

/**
 * The outline of a rectangle, circle or star in a box, `inset` from its outer edge on every side;
 * empty where nothing is left.
 */
export function shapePath(shape: CanvasShapeModel, size: Size, inset: number): Path2D {
  const path = new Path2D();
  const width = size.width - 2 * inset;
  const height = size.height - 2 * inset;
  if (width <= 0 || height <= 0) return path;

  if (shape.type === "circle") {
    path.ellipse(size.width / 2, size.height / 2, width / 2, height / 2, 0, 0, 2 * Math.PI);
  } else if (shape.type === "star") {
    addStar(path, shape, size, Math.min(width, height) / 2);
  } else {
    const outerRadius = Math.min(shape.borderRadius, size.width / 2, size.height / 2);
    roundedRectPath(path, inset, inset, width, height, outerRadius - inset);
  }
  return path;
}

/** A regular star about the middle of the box, its first point straight up. */
function addStar(path: Path2D, shape: CanvasShapeModel, size: Size, radius: number): void {
  const { starPointCount = CanvasShapeModel.DEFAULT_STAR_POINT_COUNT } = shape;
  const points = clamp(starPointCount, 3, MOST_STAR_POINTS);
  for (let i = 0; i < 2 * points; i++) {
    const angle = -Math.PI / 2 + (i * Math.PI) / points;
    const distance = i % 2 === 0 ? radius : radius * STAR_INNER_RATIO;
    path.lineTo(
      size.width / 2 + distance * Math.cos(angle),
      size.height / 2 + distance * Math.sin(angle),
    );
  }
  path.closePath();
}

/** The width of the outline, which always lies inside the shape. */
export function outlineInset(shape: CanvasShapeModel, size: Size): number {
  if (!shape.outlineColorData) return 0;
  return clamp(shape.outlineWidth ?? 0, 0, Math.min(size.width, size.height) / 2);
}
