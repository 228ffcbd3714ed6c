import type { Bounds } from "#domain/core/Bounds.ts";
import { isUnset } from "#domain/core/deepEqual.ts";
import type { Size } from "#domain/core/geometry.ts";
import type { JsonValue } from "#domain/core/json.ts";
import {
  boolean,
  equals,
  nested,
  number,
  oneOf,
  optional,
  required,
  storedRecord,
  string,
  tidied,
  withDefault,
} from "#domain/core/JsonFields.ts";
import type { RecordOf } from "#domain/core/JsonFields.ts";
import { JsonObject } from "#domain/core/JsonObject.ts";
import { clamp } from "#domain/core/numbers.ts";
import { DEVICE_CATEGORIES } from "#domain/deviceFrames/DeviceCategory.ts";
import { BACKGROUND_STYLES } from "../fills/BackgroundFields.ts";
import type { BackgroundStyle } from "../fills/BackgroundFields.ts";
import { BackgroundImageConfig } from "../fills/BackgroundImageConfig.ts";
import { CodableColor } from "../fills/CodableColor.ts";
import { DEFAULT_GRADIENT, GradientConfig } from "../fills/GradientConfig.ts";
import { DeviceBodyMaterial } from "./DeviceBodyMaterial.ts";
import { DeviceLighting } from "./DeviceLighting.ts";
import { ImageCrop } from "./ImageCrop.ts";
import { ShadowConfig } from "./ShadowConfig.ts";
import { normalizedRotation, ShapeRotation } from "./ShapeRotation.ts";
import { SHAPE_TYPES } from "./shapeTypes.ts";
import type { ShapeType } from "./shapeTypes.ts";
import { TEXT_ALIGNS, TEXT_VERTICAL_ALIGNS } from "./textAligns.ts";

/** In the order in which the fields are read: the first bad one is the one told. */
export const SHAPE = storedRecord("CanvasShapeModel", {
  id: required("id", string),
  type: required("t", { ...oneOf(SHAPE_TYPES), required: readType }),
  x: required("x", number),
  y: required("y", number),
  width: required("w", number),
  height: required("h", number),
  /** Degrees clockwise about the centre of the frame, from 0 to 360. */
  rotation: withDefault("rot", tidied(number, normalizedRotation), 0),
  borderRadius: withDefault("br", number, 0),
  /** The fill, the text colour or the tint of artwork. */
  colorData: required("c", nested(CodableColor)),
  /** 0 to 1. */
  opacity: withDefault(
    "o",
    tidied(number, (opacity) => clamp(opacity, 0, 1)),
    1,
  ),

  text: optional("txt", string),
  /** Base64 of an RTF text with the same characters in styled runs. */
  richText: optional("rt", string),
  fontName: optional("fn", string),
  fontSize: optional("fs", number),
  fontWeight: optional("fw", number),
  textAlign: optional("ta", oneOf(TEXT_ALIGNS)),
  textVerticalAlign: optional("tva", oneOf(TEXT_VERTICAL_ALIGNS)),
  italic: optional("it", boolean),
  uppercase: optional("uc", boolean),
  letterSpacing: optional("ls", number),
  /** Used only while `lineHeightMultiple` is unset. */
  lineSpacing: optional("lns", number),
  lineHeightMultiple: optional("lhm", number),
  /** The key that this text shares with others; the shape's id when absent. */
  translationKey: optional("tk", string),
  shrinkToFit: optional("stf", boolean, equals(false)),

  imageFileName: optional("ifn", string),
  imageCrop: optional("icr", nested(ImageCrop), ImageCrop.isIdentity),

  deviceCategory: optional("dc", oneOf(DEVICE_CATEGORIES)),
  deviceBodyColorData: optional("dbc", nested(CodableColor)),
  deviceFrameId: optional("dfi", string),
  screenshotFileName: optional("sfn", string),
  /** Degrees; only 3D frames turn. */
  devicePitch: optional("dpt", number),
  deviceYaw: optional("dyw", number),
  deviceBodyMaterial: optional("dbm", nested(DeviceBodyMaterial), isUnset),
  deviceLighting: optional("dlt", nested(DeviceLighting), isUnset),
  hideCameraCutout: optional("hcc", boolean),

  shadow: optional("shd", nested(ShadowConfig), isUnset),

  svgContent: optional("svg", string),
  /** Paint the artwork in `colorData`, keeping only its coverage. */
  svgUseColor: optional("suc", boolean),

  outlineColorData: optional("olc", nested(CodableColor)),
  outlineWidth: optional("olw", number),

  textBackgroundColorData: optional("tbc", nested(CodableColor)),
  textBackgroundCornerRadius: optional("tbr", number, equals(0)),
  textBackgroundPadding: optional("tbp", number, equals(0)),
  textBackgroundOutlineColorData: optional("tboc", nested(CodableColor)),
  textBackgroundOutlineWidth: optional("tbow", number),
  textBackgroundOpacity: optional("tba", number, equals(1)),

  starPointCount: optional("spc", number),
  fillStyle: optional("fst", oneOf(BACKGROUND_STYLES)),
  fillGradientConfig: optional("fgc", nested(GradientConfig)),
  fillImageConfig: optional("fic", nested(BackgroundImageConfig)),
  /** Cut to the screenshot that owns the shape. */
  clipToTemplate: optional("ct", boolean),
  isLocked: optional("lk", boolean),
});

/**
 * One shape of any kind: its type decides which fields mean anything. An absent optional field means
 * its default.
 *
 * The frame is the unrotated one in row units: x from the left edge of the row's first screenshot
 * across all of them, y downward, one unit a pixel of the exported screenshot.
 */
export interface CanvasShapeModel extends RecordOf<typeof SHAPE.fields> {}

const DEFAULT_FONT_SIZE = 72;
const DEVICE_MIN_SIZE = 200;
const SHAPE_MIN_SIZE = 20;
/** The buttons of a device drawn in code and the soft shadow of its body, as a share of its longer side. */
const GENERIC_DEVICE_OVERHANG = 0.03;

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
  decode,
  locksAspectRatioOnResize,
  isInvisibleDevice,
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

function decode(value: JsonValue | undefined): CanvasShapeModel {
  const object = new JsonObject(value, "CanvasShapeModel");
  // A type that this build doesn't know is told before anything else that is wrong.
  readType(object);
  return SHAPE.read(object);
}

function readType(object: JsonObject): ShapeType {
  const type = object.optEnum("t", SHAPE_TYPES);
  if (type === undefined) throw object.missing("t", "shape type");
  return type;
}

function locksAspectRatioOnResize(shape: CanvasShapeModel): boolean {
  return (
    shape.type === "device" && (!isInvisibleDevice(shape) || shape.deviceFrameId !== undefined)
  );
}

function isInvisibleDevice(shape: CanvasShapeModel): boolean {
  return shape.type === "device" && shape.deviceCategory === "invisible";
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

/** Resized about the centre. */
function withSize(shape: CanvasShapeModel, { width, height }: Size): CanvasShapeModel {
  const x = shape.x + (shape.width - width) / 2;
  const y = shape.y + (shape.height - height) / 2;
  return { ...shape, x, y, width, height };
}

function translated(shape: CanvasShapeModel, dx: number, dy: number): CanvasShapeModel {
  return { ...shape, x: shape.x + dx, y: shape.y + dy };
}

/** The box around the turned frame. */
function aabb({ x, y, width, height, rotation }: CanvasShapeModel): Bounds {
  if (rotation === 0) return { minX: x, minY: y, maxX: x + width, maxY: y + height };
  const radians = (rotation * Math.PI) / 180;
  const [cos, sin] = [Math.abs(Math.cos(radians)), Math.abs(Math.sin(radians))];
  const halfWidth = (width * cos + height * sin) / 2;
  const halfHeight = (width * sin + height * cos) / 2;
  const [centerX, centerY] = [x + width / 2, y + height / 2];
  return {
    minX: centerX - halfWidth,
    minY: centerY - halfHeight,
    maxX: centerX + halfWidth,
    maxY: centerY + halfHeight,
  };
}

/** The box around all that is drawn of the shape, its shadow included. */
function visualAABB(shape: CanvasShapeModel): Bounds {
  const overhang = drawnOverhang(shape);
  const { minX, minY, maxX, maxY } = aabb({
    ...shape,
    x: shape.x - overhang,
    y: shape.y - overhang,
    width: shape.width + 2 * overhang,
    height: shape.height + 2 * overhang,
  });
  const { shadow, rotation } = shape;
  if (!ShadowConfig.isActive(shadow)) return { minX, minY, maxX, maxY };
  const blur = ShadowConfig.REACH_PER_RADIUS * ShadowConfig.resolvedRadius(shadow);
  const offset = ShapeRotation.toCanvas(
    { x: ShadowConfig.resolvedOffsetX(shadow), y: ShadowConfig.resolvedOffsetY(shadow) },
    rotation,
  );
  return {
    minX: minX + Math.min(0, offset.x - blur),
    minY: minY + Math.min(0, offset.y - blur),
    maxX: maxX + Math.max(0, offset.x + blur),
    maxY: maxY + Math.max(0, offset.y + blur),
  };
}

/** How far the drawing of the shape itself goes beyond its frame. */
function drawnOverhang(shape: CanvasShapeModel): number {
  if (shape.type === "text") {
    const plate = shape.textBackgroundColorData ? (shape.textBackgroundPadding ?? 0) : 0;
    const outline = shape.outlineColorData ? (shape.outlineWidth ?? 0) : 0;
    return Math.max(0, plate, outline);
  }
  // Pictures of real devices hold all that they show.
  const isGeneric = shape.type === "device" && shape.deviceFrameId === undefined;
  return isGeneric && !isInvisibleDevice(shape)
    ? GENERIC_DEVICE_OVERHANG * Math.max(shape.width, shape.height)
    : 0;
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
