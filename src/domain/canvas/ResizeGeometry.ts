/**
 * The frame that a pointer's travel on a resize handle gives a shape. Neighbouring cases of a drag
 * meet where they flip, so that the shape never jumps: sizes stay unclamped until the very end, and
 * a snap is fed back as more travel.
 */
import type { Offset, Point, Rect, Size } from "../core/geometry.ts";
import { CanvasShapeModel } from "../document/shapes/CanvasShapeModel.ts";
import { ImageCrop } from "../document/shapes/ImageCrop.ts";
import { ShapeRotation } from "../document/shapes/ShapeRotation.ts";
import type { SnapGuide } from "./AlignmentService.ts";
import { ResizeSide } from "./ResizeSide.ts";

/** The handles in the order in which the canvas lays them out. */
export const RESIZE_EDGES = [
  "topLeft",
  "top",
  "topRight",
  "left",
  "right",
  "bottomLeft",
  "bottom",
  "bottomRight",
] as const;
export type ResizeEdge = (typeof RESIZE_EDGES)[number];

/** Where each handle sits, as fractions of the frame. */
const UNITS: Readonly<Record<ResizeEdge, Point>> = {
  topLeft: { x: 0, y: 0 },
  top: { x: 0.5, y: 0 },
  topRight: { x: 1, y: 0 },
  left: { x: 0, y: 0.5 },
  right: { x: 1, y: 0.5 },
  bottomLeft: { x: 0, y: 1 },
  bottom: { x: 0.5, y: 1 },
  bottomRight: { x: 1, y: 1 },
};

export interface MovingSides {
  readonly x: ResizeSide;
  readonly y: ResizeSide;
}

/** How far the moving edges of a frame are from the lines that they should land on. */
export type ResizeSnap = (
  frame: Rect,
  sideX: ResizeSide,
  sideY: ResizeSide,
) => { readonly delta: Offset; readonly guides: readonly SnapGuide[] };

export const ResizeGeometry = {
  handlePoint,
  anchorPoint,
  movingSides,
  outwardAngle,
  movedFrom,
  resize,
  snappedResize,
  cropResize,
};

/** The handle's place on a frame of that size, from its top left corner. */
function handlePoint(edge: ResizeEdge, width: number, height: number): Point {
  const unit = UNITS[edge];
  return { x: unit.x * width, y: unit.y * height };
}

/** The point opposite the handle, which stays where it is. */
function anchorPoint(edge: ResizeEdge, width: number, height: number): Point {
  const unit = UNITS[edge];
  return { x: (1 - unit.x) * width, y: (1 - unit.y) * height };
}

function movingSides(edge: ResizeEdge): MovingSides {
  return { x: sideAt(UNITS[edge].x), y: sideAt(UNITS[edge].y) };
}

function sideAt(unit: number): ResizeSide {
  if (unit === 0.5) return undefined;
  return unit === 0 ? "min" : "max";
}

/** Degrees clockwise from the right, on the unturned frame. */
function outwardAngle(edge: ResizeEdge): number {
  const unit = UNITS[edge];
  return (Math.atan2(unit.y - 0.5, unit.x - 0.5) * 180) / Math.PI;
}

/** Whether the frame differs from the shape's by more than round-off. */
function movedFrom(frame: Rect, shape: CanvasShapeModel): boolean {
  const differs = (a: number, b: number) =>
    Math.abs(a - b) > 32 * Number.EPSILON * Math.max(1, Math.abs(a), Math.abs(b));
  return (
    differs(frame.x, shape.x) ||
    differs(frame.y, shape.y) ||
    differs(frame.width, shape.width) ||
    differs(frame.height, shape.height)
  );
}

/** The shape's frame after the handle has travelled, the opposite point pinned. */
function resize(
  shape: CanvasShapeModel,
  edge: ResizeEdge,
  translation: Offset,
  locksProportions: boolean,
): Rect {
  const target = targetSize(shape, edge, translation);
  if (locksProportions) return framePinningAnchor(shape, edge, lockedSize(shape, edge, target));
  const least = CanvasShapeModel.minResizeSize(shape);
  return framePinningAnchor(shape, edge, {
    width: Math.max(target.width, least),
    height: Math.max(target.height, least),
  });
}

/** What the travel asks for; zero or negative when it passes the opposite side. */
function targetSize(shape: CanvasShapeModel, edge: ResizeEdge, translation: Offset): Size {
  const local = ShapeRotation.toLocal({ x: translation.dx, y: translation.dy }, shape.rotation);
  const sides = movingSides(edge);
  return {
    width: shape.width + ResizeSide.sign(sides.x) * local.x,
    height: shape.height + ResizeSide.sign(sides.y) * local.y,
  };
}

/**
 * The shape's size under one scale. A corner projects the target onto the diagonal: following the
 * side that moved more would jump where the two change places.
 */
function lockedSize(shape: CanvasShapeModel, edge: ResizeEdge, target: Size): Size {
  const sides = movingSides(edge);
  if (!sides.y) return CanvasShapeModel.aspectLockedSize(shape, target.width, shape.width);
  if (!sides.x) return CanvasShapeModel.aspectLockedSize(shape, target.height, shape.height);
  const width = Math.max(shape.width, 1);
  const height = Math.max(shape.height, 1);
  const scale = (target.width * width + target.height * height) / (width ** 2 + height ** 2);
  return CanvasShapeModel.aspectLockedSize(shape, scale, 1);
}

/** The unrotated frame of that size whose turned form keeps the anchor where it is on the canvas. */
function framePinningAnchor(shape: CanvasShapeModel, edge: ResizeEdge, size: Size): Rect {
  const before = anchorFromCenter(shape, edge, shape);
  const after = anchorFromCenter(shape, edge, size);
  return {
    x: shape.x + shape.width / 2 + before.x - after.x - size.width / 2,
    y: shape.y + shape.height / 2 + before.y - after.y - size.height / 2,
    width: size.width,
    height: size.height,
  };
}

function anchorFromCenter(shape: CanvasShapeModel, edge: ResizeEdge, size: Size): Point {
  const anchor = anchorPoint(edge, size.width, size.height);
  return ShapeRotation.toCanvas(
    { x: anchor.x - size.width / 2, y: anchor.y - size.height / 2 },
    shape.rotation,
  );
}

/** `resize` with the moving edges landing on nearby lines, and the lines that they landed on. */
function snappedResize(
  shape: CanvasShapeModel,
  edge: ResizeEdge,
  translation: Offset,
  locksProportions: boolean,
  snap: ResizeSnap,
): { frame: Rect; guides: readonly SnapGuide[] } {
  const raw = resize(shape, edge, translation, locksProportions);
  const isTurned = Math.abs(shape.rotation % 360) > 1e-6;
  if (isTurned) return { frame: raw, guides: [] };

  const sides = movingSides(edge);
  const { delta, guides } = snap(raw, sides.x, sides.y);
  if (delta.dx === 0 && delta.dy === 0) return { frame: raw, guides };

  const travel = locksProportions
    ? aspectLockedTranslation(shape, raw, sides, delta)
    : { dx: translation.dx + delta.dx, dy: translation.dy + delta.dy };
  const frame = resize(shape, edge, travel, locksProportions);
  return { frame, guides: guides.filter((guide) => liesOnEdge(guide, frame, sides)) };
}

/** The travel that brings the nearer snapping edge onto its line at the shape's proportions. */
function aspectLockedTranslation(
  shape: CanvasShapeModel,
  raw: Rect,
  sides: MovingSides,
  delta: Offset,
): Offset {
  const signX = ResizeSide.sign(sides.x);
  const signY = ResizeSide.sign(sides.y);
  const isDrivenByX =
    delta.dx !== 0 && (delta.dy === 0 || Math.abs(delta.dx) <= Math.abs(delta.dy));
  const scale = isDrivenByX
    ? (raw.width + delta.dx * signX) / Math.max(shape.width, 1)
    : (raw.height + delta.dy * signY) / Math.max(shape.height, 1);
  return {
    dx: shape.width * (scale - 1) * signX,
    dy: shape.height * (scale - 1) * signY,
  };
}

function liesOnEdge(guide: SnapGuide, frame: Rect, sides: MovingSides): boolean {
  const side = guide.axis === "vertical" ? sides.x : sides.y;
  if (!side) return false;
  return Math.abs(ResizeSide.edge(side, frame, guide.axis) - guide.position) <= 0.01;
}

/** A stretch of one axis. */
interface Range {
  readonly min: number;
  readonly max: number;
}

/** The least share of the picture that a crop window covers on one of its axes. */
const LEAST_WINDOW = 1 / ImageCrop.SCALE_RANGE.max;

/**
 * The free frame as a window over the shape's picture, which stays where it is on the canvas. The
 * window ends at the picture's edges and never closes in beyond the largest zoom.
 */
function cropResize(
  raw: Rect,
  base: CanvasShapeModel,
  edge: ResizeEdge,
  picture: Size,
): { frame: Rect; imageCrop: ImageCrop } {
  const { rotation } = base;
  const crop = base.imageCrop ?? ImageCrop.identity;
  const place = ImageCrop.pictureRect(crop, picture, base);
  const center = ImageCrop.localOffset(base, raw, rotation);
  const pictureX = { min: place.x, max: place.x + place.width };
  const pictureY = { min: place.y, max: place.y + place.height };
  let x = cut(center.x, raw.width, pictureX);
  let y = cut(center.y, raw.height, pictureY);

  const ratioX = (x.max - x.min) / Math.max(place.width, 1);
  const ratioY = (y.max - y.min) / Math.max(place.height, 1);
  if (ratioX < LEAST_WINDOW && ratioY < LEAST_WINDOW) {
    const sides = movingSides(edge);
    if (sides.x && (ratioX >= ratioY || !sides.y)) {
      x = grow(x, place.width * LEAST_WINDOW, sides.x, pictureX);
    } else if (sides.y) {
      y = grow(y, place.height * LEAST_WINDOW, sides.y, pictureY);
    }
  }

  const window = { x: x.min, y: y.min, width: x.max - x.min, height: y.max - y.min };
  const frame = ShapeRotation.canvasFrame(window, base, rotation);
  return { frame, imageCrop: ImageCrop.refitted(crop, base, frame, rotation, picture) };
}

function cut(center: number, length: number, limits: Range): Range {
  return {
    min: Math.max(center - length / 2, limits.min),
    max: Math.min(center + length / 2, limits.max),
  };
}

/** The range at that length: the dragged side gives way and, past the limits, the pinned one. */
function grow(range: Range, length: number, side: "min" | "max", limits: Range): Range {
  if (side === "min") {
    const min = Math.max(range.max - length, limits.min);
    return { min, max: min + length };
  }
  const max = Math.min(range.min + length, limits.max);
  return { min: max - length, max };
}
