import type { Point, Rect, Size } from "#domain/core/geometry.ts";
import { number, withFallback } from "#domain/core/JsonFields.ts";
import type { JsonCodec, RecordOf } from "#domain/core/JsonFields.ts";
import { storedRecord } from "#domain/core/storedRecord.ts";
import { clamp } from "#domain/core/numbers.ts";
import { ShapeRotation } from "./ShapeRotation.ts";

const RECORD = storedRecord("ImageCrop", {
  /** Zoom over the size that just covers the frame. */
  scale: withFallback("s", number, 1),
  /** The picture's centre from the frame's, as fractions of the frame along the shape's own axes. */
  offsetX: withFallback("x", number, 0),
  offsetY: withFallback("y", number, 0),
});

/** How a picture is zoomed and moved inside its frame; absent for the identity. */
export interface ImageCrop extends RecordOf<typeof RECORD.fields> {}

const { decode, encode }: JsonCodec<ImageCrop> = RECORD;

const SCALE_RANGE = { min: 1, max: 5 };
const IDENTITY: ImageCrop = { scale: 1, offsetX: 0, offsetY: 0 };

/** Stored crops may lie outside the limits; every use clamps them. */
export const ImageCrop = {
  SCALE_RANGE,
  identity: IDENTITY,
  isIdentity,
  decode,
  encode,
  clampedTo,
  pictureRect,
  panned,
  localOffset,
  refitted,
  uncroppedFrame,
  stored,
};

function isIdentity(crop: ImageCrop): boolean {
  const isNear = (a: number, b: number) => Math.abs(a - b) < 1e-9;
  return isNear(crop.scale, 1) && isNear(crop.offsetX, 0) && isNear(crop.offsetY, 0);
}

/** The size at which a picture of the aspect (width / height) just covers the frame. */
function aspectFillSize(aspect: number, frame: Size): Size {
  return aspect > frame.width / frame.height
    ? { width: frame.height * aspect, height: frame.height }
    : { width: frame.width, height: frame.width / aspect };
}

/** The crop with its scale in range and its offsets held so that the picture covers the frame. */
function clamped(crop: ImageCrop, aspect: number, frame: Size): ImageCrop {
  const scale = clamp(crop.scale, SCALE_RANGE.min, SCALE_RANGE.max);
  if (!hasArea(frame) || aspect <= 0) return { ...crop, scale, offsetX: 0, offsetY: 0 };
  const fill = aspectFillSize(aspect, frame);
  const maxX = Math.max(0, (fill.width * scale - frame.width) / 2 / frame.width);
  const maxY = Math.max(0, (fill.height * scale - frame.height) / 2 / frame.height);
  return {
    ...crop,
    scale,
    offsetX: clamp(crop.offsetX, -maxX, maxX),
    offsetY: clamp(crop.offsetY, -maxY, maxY),
  };
}

function clampedTo(crop: ImageCrop, picture: Size, frame: Size): ImageCrop {
  return clamped(crop, picture.height > 0 ? picture.width / picture.height : 0, frame);
}

/** Where the whole picture lies, along the frame's own axes from its centre. */
function pictureRect(crop: ImageCrop, picture: Size, frame: Size): Rect {
  if (!hasArea(picture) || !hasArea(frame)) {
    const { width, height } = frame;
    return { x: -width / 2, y: -height / 2, width, height };
  }
  const { scale, offsetX, offsetY } = clampedTo(crop, picture, frame);
  const fill = aspectFillSize(picture.width / picture.height, frame);
  const width = fill.width * scale;
  const height = fill.height * scale;
  return {
    x: offsetX * frame.width - width / 2,
    y: offsetY * frame.height - height / 2,
    width,
    height,
  };
}

/** The crop after the picture was moved by a translation along the canvas axes. */
function panned(
  crop: ImageCrop,
  translation: Point,
  rotation: number,
  frame: Size,
  picture: Size,
): ImageCrop {
  const local = ShapeRotation.toLocal(translation, rotation);
  const start = clampedTo(crop, picture, frame);
  const moved = {
    ...start,
    offsetX: start.offsetX + local.x / Math.max(frame.width, 1),
    offsetY: start.offsetY + local.y / Math.max(frame.height, 1),
  };
  return clampedTo(moved, picture, frame);
}

/** The way from the old frame's centre to the new one's, along the shape's own axes. */
function localOffset(from: Rect, to: Rect, rotation: number): Point {
  const x = to.x + to.width / 2 - (from.x + from.width / 2);
  const y = to.y + to.height / 2 - (from.y + from.height / 2);
  return ShapeRotation.toLocal({ x, y }, rotation);
}

/** The crop under which the picture stays in its place on the canvas when the frame changes. */
function refitted(
  crop: ImageCrop,
  from: Rect,
  to: Rect,
  rotation: number,
  picture: Size,
): ImageCrop {
  if (!hasArea(to) || !hasArea(picture)) return crop;
  const place = pictureRect(crop, picture, from);
  const offset = localOffset(from, to, rotation);
  const kept = {
    ...crop,
    scale: place.width / aspectFillSize(picture.width / picture.height, to).width,
    offsetX: (place.x + place.width / 2 - offset.x) / to.width,
    offsetY: (place.y + place.height / 2 - offset.y) / to.height,
  };
  return clampedTo(kept, picture, to);
}

/** The frame that shows the whole picture where it lies now. */
function uncroppedFrame(crop: ImageCrop, frame: Rect, rotation: number, picture: Size): Rect {
  return ShapeRotation.canvasFrame(pictureRect(crop, picture, frame), frame, rotation);
}

/** What a shape keeps of a crop: nothing for the identity. */
function stored(crop: ImageCrop): ImageCrop | undefined {
  return isIdentity(crop) ? undefined : crop;
}

function hasArea({ width, height }: Size): boolean {
  return width > 0 && height > 0;
}
