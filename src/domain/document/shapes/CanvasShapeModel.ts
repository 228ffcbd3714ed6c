import type { Size } from "#domain/core/geometry.ts";
import { clamp } from "#domain/core/numbers.ts";
import type { BackgroundStyle } from "../fills/BackgroundFields.ts";
import { CodableColor } from "../fills/CodableColor.ts";
import { DEFAULT_GRADIENT, type GradientConfig } from "../fills/GradientConfig.ts";
import { ImageCrop } from "./ImageCrop.ts";
import { aabb, visualAABB } from "./shapeBounds.ts";
import { decodeShape, SHAPE, type ShapeFields } from "./shapeFields.ts";
import { normalizedRotation } from "./ShapeRotation.ts";
import type { ShapeType } from "./shapeTypes.ts";

/** One shape of any kind. */
export interface CanvasShapeModel extends ShapeFields {
  /**
   * The language of a text's words, where its letters don't tell how to draw them. `LocaleService` tells
   * it to what draws and measures; it is never stored.
   */
  readonly language?: string | undefined;
}

const DEFAULT_FONT_SIZE = 72;
const DEVICE_MIN_SIZE = 200;
const SHAPE_MIN_SIZE = 20;

export const CanvasShapeModel = {
  DEFAULT_FONT_SIZE,
  DEFAULT_STAR_POINT_COUNT: 5,
  /** What an outline gets when it is switched on. */
  DEFAULT_OUTLINE_WIDTH: 4,
  /** The smallest side that a resize leaves. */
  DEVICE_MIN_SIZE,
  SHAPE_MIN_SIZE,
  defaultDeviceBodyColor: CodableColor.black,
  defaultOutlineColor: CodableColor.black,

  make: SHAPE.make,
  decode: decodeShape,
  locksAspectRatioOnResize,
  isInvisibleDevice,
  isOtherDevice,
  typeSupportsCornerRadius,
  supportsCornerRadius,
  typeSupportsOutline,
  supportsOutlineEditing,
  typeSupportsFill,
  typeSupportsFillImage,
  holdsImage,
  acceptsImage,

  minResizeSize,
  aspectLockedSize,
  scaledToFitWidth,
  withSize,
  fittedToAspect,
  translated,
  normalizedRotation,
  aabb,
  visualAABB,

  displayImageFileName,
  withDisplayImageFileName,
  croppablePicture,
  withImageCropScale,
  resolvedFillStyle,
  resolvedFillGradient,
  resolvedFontSize,
};

function locksAspectRatioOnResize(shape: CanvasShapeModel): boolean {
  return shape.type === "device" && !isInvisibleDevice(shape);
}

/** A bare screen. A watch, of the same category, has a frame. */
function isInvisibleDevice({ type, deviceCategory, deviceFrameId }: CanvasShapeModel): boolean {
  return type === "device" && deviceCategory === "invisible" && deviceFrameId === undefined;
}

/** Whether an edit has made the shape a device of another kind, or in another frame. */
function isOtherDevice(before: CanvasShapeModel, after: CanvasShapeModel): boolean {
  return (
    after.deviceCategory !== before.deviceCategory || after.deviceFrameId !== before.deviceFrameId
  );
}

function typeSupportsCornerRadius(type: ShapeType): boolean {
  return type === "rectangle" || type === "image";
}

function supportsCornerRadius(shape: CanvasShapeModel): boolean {
  return typeSupportsCornerRadius(shape.type) || isInvisibleDevice(shape);
}

function typeSupportsOutline(type: ShapeType): boolean {
  return type !== "device" && type !== "svg";
}

function supportsOutlineEditing(shape: CanvasShapeModel): boolean {
  return typeSupportsOutline(shape.type) || isInvisibleDevice(shape);
}

function typeSupportsFill(type: ShapeType): boolean {
  return typeSupportsFillImage(type) || type === "text";
}

function typeSupportsFillImage(type: ShapeType): boolean {
  return type === "rectangle" || type === "circle" || type === "star";
}

function holdsImage(shape: CanvasShapeModel): boolean {
  return shape.type === "image" || shape.type === "device";
}

/** Whether a dropped or picked picture can land on the shape. */
function acceptsImage(shape: CanvasShapeModel): boolean {
  return holdsImage(shape) && shape.isLocked !== true;
}

function minResizeSize(shape: CanvasShapeModel): number {
  return shape.type === "device" ? DEVICE_MIN_SIZE : SHAPE_MIN_SIZE;
}

/**
 * The shape's size with both sides scaled alike, so that the driven side, now `driving` long,
 * reaches the target; the shorter side stops at the least size.
 */
function aspectLockedSize(shape: CanvasShapeModel, target: number, driving: number): Size {
  const least = minResizeSize(shape);
  const width = Math.max(shape.width, 1);
  const height = Math.max(shape.height, 1);
  const factor = Math.max(least / width, least / height, target / Math.max(driving, 1));
  return { width: width * factor, height: height * factor };
}

/** The very same shape when it is no wider than that. */
function scaledToFitWidth(shape: CanvasShapeModel, maxWidth: number): CanvasShapeModel {
  if (maxWidth <= 0 || shape.width <= maxWidth) return shape;
  return withSize(shape, { width: maxWidth, height: (shape.height * maxWidth) / shape.width });
}

/** The frame narrowed to the proportions of the natural size. */
function fittedToAspect(shape: CanvasShapeModel, natural: Size): CanvasShapeModel {
  if (natural.width <= 0 || natural.height <= 0) return shape;
  const factor = Math.min(shape.width / natural.width, shape.height / natural.height);
  const size = { width: natural.width * factor, height: natural.height * factor };
  const fits =
    Math.abs(size.width - shape.width) < 0.5 && Math.abs(size.height - shape.height) < 0.5;
  return fits ? shape : withSize(shape, size);
}

/** Resizes the shape about its centre. */
function withSize(shape: CanvasShapeModel, { width, height }: Size): CanvasShapeModel {
  const x = shape.x + (shape.width - width) / 2;
  const y = shape.y + (shape.height - height) / 2;
  return { ...shape, x, y, width, height };
}

function translated(shape: CanvasShapeModel, dx: number, dy: number): CanvasShapeModel {
  return { ...shape, x: shape.x + dx, y: shape.y + dy };
}

function displayImageFileName(shape: CanvasShapeModel): string | undefined {
  return shape.type === "image" ? shape.imageFileName : shape.screenshotFileName;
}

function withDisplayImageFileName(
  shape: CanvasShapeModel,
  fileName: string | undefined,
): CanvasShapeModel {
  return shape.type === "image"
    ? { ...shape, imageFileName: fileName }
    : { ...shape, screenshotFileName: fileName };
}

/** The picture that crop mode works on. */
function croppablePicture(shape: CanvasShapeModel): string | undefined {
  return shape.type === "image" ? shape.imageFileName : undefined;
}

function withImageCropScale(shape: CanvasShapeModel, scale: number): CanvasShapeModel {
  const { min, max } = ImageCrop.SCALE_RANGE;
  const crop = { ...(shape.imageCrop ?? ImageCrop.identity), scale: clamp(scale, min, max) };
  return { ...shape, imageCrop: ImageCrop.stored(crop) };
}

function resolvedFillStyle(shape: CanvasShapeModel): BackgroundStyle {
  return shape.fillStyle ?? "color";
}

/** The same record at every read, so that its stop ids stay the same. */
function resolvedFillGradient(shape: CanvasShapeModel): GradientConfig {
  return shape.fillGradientConfig ?? DEFAULT_GRADIENT;
}

function resolvedFontSize(shape: CanvasShapeModel): number {
  return shape.fontSize ?? DEFAULT_FONT_SIZE;
}
