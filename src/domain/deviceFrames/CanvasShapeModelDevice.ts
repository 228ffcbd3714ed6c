import type { Size } from "../core/geometry.ts";
import { CodableColor } from "../document/fills/CodableColor.ts";
import { CanvasShapeModel } from "../document/shapes/CanvasShapeModel.ts";
import { DeviceBodyMaterial } from "../document/shapes/DeviceBodyMaterial.ts";
import { DeviceLighting } from "../document/shapes/DeviceLighting.ts";
import type { DeviceCategory as Category } from "./DeviceCategory.ts";
import { DeviceCategory } from "./DeviceCategory.ts";
import { DeviceFrame } from "./DeviceFrame.ts";
import { DeviceFrameCatalog } from "./DeviceFrameCatalog.ts";

const INVISIBLE_CORNER_RADIUS = 40;

const defaultDevice3DBodyColor = grey(145);
const defaultPixel9BodyColor = grey(169);

/** What a shape does as a device. */
export const CanvasShapeModelDevice = {
  resolvedDeviceFrame,
  supportsDeviceModelRotation,
  resolvedDevicePitch,
  resolvedDeviceYaw,
  hasDevice3DAppearanceOverride,
  resolvedDeviceBodyColor,
  resolvedBaseDimensions,
  flexesToImageAspect,
  supportsBodyColor,
  supportsCameraCutoutToggle,

  without3DAppearance,
  selectingAbstractDevice,
  selectingRealFrame,
  adaptedToImageAspectRatio,
};

function grey(byte: number): CodableColor {
  return CodableColor.make(byte / 255, byte / 255, byte / 255);
}

function resolvedDeviceFrame(shape: CanvasShapeModel): DeviceFrame | undefined {
  return DeviceFrameCatalog.frame(shape.deviceFrameId);
}

/** Whether the device is drawn from a 3D model, which can be turned, lit and painted. */
function supportsDeviceModelRotation(shape: CanvasShapeModel): boolean {
  return turnableModel(shape) !== undefined;
}

function turnableModel(shape: CanvasShapeModel): DeviceFrame["modelSpec"] {
  return shape.type === "device" ? resolvedDeviceFrame(shape)?.modelSpec : undefined;
}

function resolvedDevicePitch(shape: CanvasShapeModel): number {
  const model = turnableModel(shape);
  return model ? (shape.devicePitch ?? model.defaultPitch) : 0;
}

function resolvedDeviceYaw(shape: CanvasShapeModel): number {
  const model = turnableModel(shape);
  return model ? (shape.deviceYaw ?? model.defaultYaw) : 0;
}

/** What a reset of the 3D look undoes. */
function hasDevice3DAppearanceOverride(shape: CanvasShapeModel): boolean {
  return (
    shape.devicePitch !== undefined ||
    shape.deviceYaw !== undefined ||
    !DeviceBodyMaterial.isEmpty(shape.deviceBodyMaterial ?? {}) ||
    !DeviceLighting.isEmpty(shape.deviceLighting ?? {})
  );
}

/** `defaultColor` is the one of the row. */
function resolvedDeviceBodyColor(
  shape: CanvasShapeModel,
  defaultColor = CanvasShapeModel.defaultDeviceBodyColor,
): CodableColor {
  if (shape.deviceBodyColorData) return shape.deviceBodyColorData;
  if (supportsDeviceModelRotation(shape)) return defaultDevice3DBodyColor;
  return shape.deviceCategory === "pixel9" ? defaultPixel9BodyColor : defaultColor;
}

function resolvedBaseDimensions(shape: CanvasShapeModel): Size {
  const frame = resolvedDeviceFrame(shape);
  return frame
    ? DeviceFrame.baseDimensions(frame)
    : DeviceCategory.baseDimensions(shape.deviceCategory ?? "iphone");
}

/** Whether the device takes the proportions of the screenshot put into it. */
function flexesToImageAspect({ deviceFrameId, deviceCategory }: CanvasShapeModel): boolean {
  return (
    deviceFrameId === undefined &&
    (deviceCategory === "invisible" ||
      deviceCategory === "android" ||
      deviceCategory === "androidTablet")
  );
}

/** A flat frame's colour is its picture. */
function supportsBodyColor(shape: CanvasShapeModel): boolean {
  const frame = resolvedDeviceFrame(shape);
  return shape.deviceCategory !== "invisible" && (!frame || DeviceFrame.isModelBacked(frame));
}

function supportsCameraCutoutToggle(shape: CanvasShapeModel): boolean {
  return shape.deviceCategory === "android" && shape.deviceFrameId === undefined;
}

function without3DAppearance(shape: CanvasShapeModel): CanvasShapeModel {
  return {
    ...shape,
    devicePitch: undefined,
    deviceYaw: undefined,
    deviceBodyMaterial: undefined,
    deviceLighting: undefined,
  };
}

/** The shape as a generic device; an invisible one fits the screenshot that it shows. */
function selectingAbstractDevice(
  shape: CanvasShapeModel,
  deviceCategory: Category,
  screenshotImageSize?: Size,
): CanvasShapeModel {
  const generic: CanvasShapeModel = {
    ...without3DAppearance(shape),
    deviceFrameId: undefined,
    deviceBodyColorData: undefined,
    deviceCategory,
  };
  if (deviceCategory !== "invisible") {
    const lying = lyingProportions(generic, shape, screenshotImageSize);
    return adjustedToDeviceAspectRatio(generic, lying);
  }
  const rounded = { ...generic, borderRadius: generic.borderRadius || INVISIBLE_CORNER_RADIUS };
  return screenshotImageSize ? adaptedToImageAspectRatio(rounded, screenshotImageSize) : rounded;
}

/**
 * No frame turns a generic Android device. It lies where its screenshot does or, without one, where the device
 * before it had been turned.
 */
function lyingProportions(
  generic: CanvasShapeModel,
  before: CanvasShapeModel,
  screenshotImageSize: Size | undefined,
): Size | undefined {
  if (!flexesToImageAspect(generic)) return undefined;
  if (screenshotImageSize) return lies(screenshotImageSize) ? screenshotImageSize : undefined;
  const upright = resolvedBaseDimensions({ ...before, deviceFrameId: undefined });
  const { width, height } = resolvedBaseDimensions(generic);
  return lies(before) && !lies(upright) ? { width: height, height: width } : undefined;
}

const lies = ({ width, height }: Size): boolean => width > height;

/** Between 3D frames the pose, finish and lights stay. */
function selectingRealFrame(shape: CanvasShapeModel, frame: DeviceFrame): CanvasShapeModel {
  return adjustedToDeviceAspectRatio({
    ...(DeviceFrame.isModelBacked(frame) ? shape : without3DAppearance(shape)),
    deviceCategory: frame.fallbackCategory,
    deviceFrameId: frame.id,
  });
}

/** The picture's proportions at the same height, centred where the shape was. */
function adaptedToImageAspectRatio(shape: CanvasShapeModel, image: Size): CanvasShapeModel {
  if (image.width <= 0 || image.height <= 0) return shape;
  const width = (shape.height * image.width) / image.height;
  return CanvasShapeModel.withSize(shape, { width, height: shape.height });
}

/** The device's proportions on the longer side, so that a turned device keeps its visual size and its middle. */
function adjustedToDeviceAspectRatio(
  shape: CanvasShapeModel,
  base = resolvedBaseDimensions(shape),
): CanvasShapeModel {
  if (shape.deviceCategory === "invisible" && shape.deviceFrameId === undefined) return shape;
  const aspect = base.width / base.height;
  const long = Math.max(shape.width, shape.height);
  const short = long * Math.min(aspect, 1 / aspect);
  const [width, height] = aspect >= 1 ? [long, short] : [short, long];
  return CanvasShapeModel.withSize(shape, { width, height });
}
