import { Bounds } from "../core/Bounds.ts";
import type { Point } from "../core/geometry.ts";
import { ScreenshotRow } from "../document/rows/ScreenshotRow.ts";
import { CanvasShapeModel } from "../document/shapes/CanvasShapeModel.ts";
import type { MeasureTextHeight } from "../text/MeasureTextHeight.ts";
import { isBadge } from "./isBadge.ts";
import { readableText } from "./readableText.ts";
import { ShapeFactories } from "./ShapeFactories.ts";
import { textInFreeRoom } from "./textInFreeRoom.ts";

/** Words on it take the largest of these sizes at which they fit. */
const BADGE_SCALES = [1, 0.55, 0.35];
/** How long the longest of them is, by its letters' size. */
const LONGEST_WORD = 4.8;

/** A text that can be read: around the point if somebody aimed at it, else where its screenshot has room. */
export function newText(
  row: ScreenshotRow,
  center: Point,
  textHeight: MeasureTextHeight,
  isAimed: boolean,
): CanvasShapeModel {
  const text = isAimed ? undefined : textInFreeRoom(row, center, textHeight);
  return readableText(row, text ?? ShapeFactories.defaultText(row, center, textHeight));
}

/** Words on a badge or a button; none on what carries something already or has no room for them. */
export function newTextOn(
  row: ScreenshotRow,
  shape: CanvasShapeModel,
  textHeight: MeasureTextHeight,
): CanvasShapeModel | undefined {
  if (!isBadge(row, shape)) return undefined;

  const { x, y, width, height, rotation } = shape;
  const center = { x: x + width / 2, y: y + height / 2 };
  const text = BADGE_SCALES.map((scale) =>
    ShapeFactories.defaultText(row, center, textHeight, { width: 0.85 * width, scale }),
  ).find((words) => words.height < height && words.width > LONGEST_WORD * words.fontSize!);
  if (!text) return undefined;

  const place = CanvasShapeModel.aabb(text);
  const shapes = ScreenshotRow.activeShapes(row);
  const above = shapes.slice(shapes.findIndex(({ id }) => id === shape.id) + 1);
  if (above.some((other) => Bounds.overlaps(CanvasShapeModel.aabb(other), place))) return undefined;
  return readableText(row, { ...text, rotation });
}
