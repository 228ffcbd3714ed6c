/**
 * Keeps shapes where a pointer can still catch them. One that lies wholly outside its row is lost from
 * sight, so the edits that move, size, turn or insert shapes stop before that.
 */
import type { Offset, Point, Size } from "../core/geometry.ts";
import { clamp } from "../core/numbers.ts";
import { CanvasShapeModel } from "../document/shapes/CanvasShapeModel.ts";
import { ShapeRotation } from "../document/shapes/ShapeRotation.ts";

export const Reach = { has, limited, placed, kept };

/**
 * How much of a shape stays in its row, by the row's height: 25 screen pixels at 100 %. A handle takes
 * the first ten.
 */
const CATCHABLE = 1 / 20;
const ROUNDING = 1e-6;
/** Each halves the part of the way that is in doubt. */
const HALVINGS = 20;

/** Whether enough of the shape lies in the row, whose size this is. */
function has(row: Size, shape: CanvasShapeModel): boolean {
  const { x, y } = placesInReach(row, shape);
  const isNear = x.from <= ROUNDING && x.to >= -ROUNDING && y.from <= ROUNDING && y.to >= -ROUNDING;
  return isNear && (shape.rotation === 0 || covers(shape, row));
}

/** As much of the way as the shapes can go together. One that is out of reach may only come back. */
function limited(row: Size, shapes: readonly CanvasShapeModel[], way: Offset): Offset {
  let { dx, dy } = way;
  for (const shape of shapes) {
    const { x, y } = placesInReach(row, shape);
    dx = clamp(dx, Math.min(x.from, 0), Math.max(x.to, 0));
    dy = clamp(dy, Math.min(y.from, 0), Math.max(y.to, 0));
  }
  // Past a corner of the row, the box around a turned shape may still touch what the shape doesn't.
  const turned = shapes.filter((shape) => shape.rotation !== 0 && has(row, shape));
  const isFine = (part: number) =>
    turned.every((shape) => has(row, CanvasShapeModel.translated(shape, dx * part, dy * part)));
  if (isFine(1)) return { dx, dy };
  let part = 0;
  for (let step = 0.5, count = 0; count < HALVINGS; step /= 2, count += 1) {
    if (isFine(part + step)) part += step;
  }
  return { dx: dx * part, dy: dy * part };
}

/** The place nearest to the wanted one where the shape is in reach. */
function placed(row: Size, shape: CanvasShapeModel, wanted: Point): Point {
  const { width, height } = shape;
  const middle = { x: (row.width - width) / 2, y: (row.height - height) / 2 };
  const way = { dx: wanted.x - middle.x, dy: wanted.y - middle.y };
  const { dx, dy } = limited(row, [{ ...shape, ...middle }], way);
  return dx === way.dx && dy === way.dy ? wanted : { x: middle.x + dx, y: middle.y + dy };
}

/** The edited shape, at the row's edge if the edit would take it out of reach. */
function kept(row: Size, before: CanvasShapeModel, after: CanvasShapeModel): CanvasShapeModel {
  if (has(row, after) || !has(row, before)) return after;
  return { ...after, ...placed(row, after, after) };
}

/** How far the shape can go along each axis and be in reach there. */
function placesInReach(row: Size, shape: CanvasShapeModel) {
  const { minX, minY, maxX, maxY } = CanvasShapeModel.aabb(shape);
  const part = row.height * CATCHABLE;
  const partX = Math.min(part, maxX - minX);
  const partY = Math.min(part, maxY - minY);
  return {
    x: { from: partX - maxX, to: row.width - partX - minX },
    y: { from: partY - maxY, to: row.height - partY - minY },
  };
}

/** Whether the turned shape reaches as far into the row, seen along the shape's own axes. */
function covers(shape: CanvasShapeModel, row: Size): boolean {
  const { x, y, width, height, rotation } = shape;
  const edge = 2 * Math.min(row.height * CATCHABLE, width / 2, height / 2);
  const inner = { width: row.width - edge, height: row.height - edge };
  const fromShape = { x: row.width / 2 - (x + width / 2), y: row.height / 2 - (y + height / 2) };
  const center = ShapeRotation.toLocal(fromShape, rotation);
  const rowBox = CanvasShapeModel.aabb({ ...shape, ...inner });
  return (
    Math.abs(center.x) <= (width + rowBox.maxX - rowBox.minX) / 2 + ROUNDING &&
    Math.abs(center.y) <= (height + rowBox.maxY - rowBox.minY) / 2 + ROUNDING
  );
}
