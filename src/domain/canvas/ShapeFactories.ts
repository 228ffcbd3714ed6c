/** Makes the shapes that enter a row, each with a fresh id and centred on a point. */
import type { Point, Size } from "../core/geometry.ts";
import { newId } from "../core/newId.ts";
import { clamp } from "../core/numbers.ts";
import { CanvasShapeModelDevice } from "../deviceFrames/CanvasShapeModelDevice.ts";
import { DeviceCategory } from "../deviceFrames/DeviceCategory.ts";
import { DeviceFrameCatalog } from "../deviceFrames/DeviceFrameCatalog.ts";
import { ScreenshotDeviceDetector } from "../deviceFrames/ScreenshotDeviceDetector.ts";
import { CodableColor } from "../document/fills/CodableColor.ts";
import { ScreenshotRow } from "../document/rows/ScreenshotRow.ts";
import { CanvasShapeModel } from "../document/shapes/CanvasShapeModel.ts";
import { ShadowConfig } from "../document/shapes/ShadowConfig.ts";
import type { ShapeType } from "../document/shapes/shapeTypes.ts";
import type { MeasureTextHeight } from "../text/MeasureTextHeight.ts";
import { besideItsLike } from "./besideItsLike.ts";

export const ShapeFactories = {
  placementCenter,
  defaultShape,
  defaultText,
  defaultDevice,
  imageShape,
  insertedImage,
  svg,
};

const ORANGE = CodableColor.make(1, 149 / 255, 0);
const PURPLE = CodableColor.make(175 / 255, 82 / 255, 222 / 255);
const YELLOW = CodableColor.make(1, 0.8, 0);
const GREY = CodableColor.make(142 / 255, 142 / 255, 147 / 255);
const CLEAR = CodableColor.make(0, 0, 0, 0);

/** The least longer side of new artwork, where the row has room for it. */
const SMALLEST_SVG = 256;

/** New shapes have their full size in screenshots as large as a square with this side. */
const ROOMY = 1375;

/** The middle of the screenshot under the visible centre, else of the first one. */
function placementCenter(row: ScreenshotRow, visibleCenterX = row.templateWidth / 2): Point {
  return ScreenshotRow.templateCenter(row, ScreenshotRow.templateIndexAt(row, visibleCenterX));
}

/** A shape as it comes without further wishes; artwork has no default. */
function defaultShape(
  type: ShapeType,
  row: ScreenshotRow,
  center: Point,
  textHeight: MeasureTextHeight,
): CanvasShapeModel | undefined {
  const scale = scaleOfNew(row);
  const sized = (width: number, height: number) => ({
    width: width * scale,
    height: height * scale,
  });
  switch (type) {
    case "rectangle":
      return make(type, center, sized(500, 400), ORANGE);
    case "circle":
      return make(type, center, sized(400, 400), PURPLE);
    case "star":
      return {
        ...make(type, center, sized(400, 400), YELLOW),
        starPointCount: CanvasShapeModel.DEFAULT_STAR_POINT_COUNT,
      };
    case "text":
      return defaultText(row, center, textHeight);
    case "image":
      return make(type, center, sized(500, 500), GREY);
    case "device":
      return defaultDevice(row, center);
    case "svg":
      return undefined;
  }
}

function make(type: ShapeType, center: Point, size: Size, color: CodableColor): CanvasShapeModel {
  return CanvasShapeModel.make({
    id: newId(),
    type,
    x: center.x - size.width / 2,
    y: center.y - size.height / 2,
    width: size.width,
    height: size.height,
    colorData: color,
  });
}

/** A watch has less room than others, and so has a feature graphic. */
function scaleOfNew({ templateWidth, templateHeight }: ScreenshotRow): number {
  return Math.min(1, Math.sqrt(templateWidth * templateHeight) / ROOMY);
}

function defaultText(
  row: ScreenshotRow,
  center: Point,
  textHeight: MeasureTextHeight,
  { width = Math.min(700, 0.9 * row.templateWidth), scale = 1 } = {},
): CanvasShapeModel {
  const fontSize = Math.round(110 * scale * scaleOfNew(row));
  const shape: CanvasShapeModel = {
    ...make("text", center, { width, height: 0 }, CodableColor.white),
    text: "Your awesome new feature here!",
    fontSize,
    fontWeight: 700,
    textAlign: "center",
  };
  const height = Math.ceil(textHeight(shape)) + 0.2 * fontSize;
  return { ...shape, height, y: center.y - height / 2 };
}

/** A device of the row's default kind, in the row's default frame where the catalog has it. */
function defaultDevice(row: ScreenshotRow, center: Point): CanvasShapeModel {
  const shape = unframedDevice(row, center, row.defaultDeviceCategory ?? "iphone");
  const frame = row.defaultDeviceFrameId && DeviceFrameCatalog.frame(row.defaultDeviceFrameId);
  return frame ? CanvasShapeModelDevice.selectingRealFrame(shape, frame) : shape;
}

function unframedDevice(
  row: ScreenshotRow,
  center: Point,
  category: DeviceCategory,
): CanvasShapeModel {
  const base = DeviceCategory.baseDimensions(category);
  const height = 0.8 * row.templateHeight;
  const width = (height * base.width) / base.height;
  return {
    ...make("device", center, { width, height }, CLEAR),
    deviceCategory: category,
    shadow: ShadowConfig.withPreset({}, "medium"),
  };
}

/** A device where the picture has the size of a device's screenshot, else a plain picture. */
function imageShape(row: ScreenshotRow, center: Point, picture: Size): CanvasShapeModel {
  const detected = ScreenshotDeviceDetector.detect(picture);
  if (!detected) {
    const room = { width: 0.8 * row.templateWidth, height: 0.8 * row.templateHeight };
    return plainImage(center, picture, room);
  }

  const category = honoringAndroid(detected, row);
  const device = unframedDevice(row, center, category);
  const frame = ScreenshotDeviceDetector.preferredImportFrame(picture, row, category);
  if (!frame) return device;
  return CanvasShapeModel.scaledToFitWidth(
    CanvasShapeModelDevice.selectingRealFrame(device, frame),
    0.9 * row.templateWidth,
  );
}

/** Phones and tablets of both platforms share screenshot sizes, so the row decides. */
function honoringAndroid(detected: DeviceCategory, row: ScreenshotRow): DeviceCategory {
  const isTablet = detected === "ipadPro11" || detected === "ipadPro13";
  if (row.defaultDeviceCategory === "android" && detected === "iphone") return "android";
  if (row.defaultDeviceCategory === "androidTablet" && isTablet) return "androidTablet";
  return detected;
}

/** What the Insert menu makes of a picture: no larger than new artwork, as the device is to be seen, too. */
function insertedImage(row: ScreenshotRow, center: Point, picture: Size): CanvasShapeModel {
  const largest = ScreenshotRow.svgMaxDimension(row);
  return besideItsLike(row, plainImage(center, picture, { width: largest, height: largest }));
}

/** The whole picture, as large as it is where it has room for that. */
function plainImage(center: Point, picture: Size, room: Size): CanvasShapeModel {
  const scale = Math.min(room.width / picture.width, room.height / picture.height, 1);
  const size = { width: picture.width * scale, height: picture.height * scale };
  return make("image", center, size, CLEAR);
}

/** The artwork is recoloured only when a colour is given. */
function svg(
  row: ScreenshotRow,
  center: Point,
  markup: string,
  naturalSize: Size,
  color?: CodableColor,
): CanvasShapeModel {
  const size = scaledSvgSize(naturalSize, ScreenshotRow.svgMaxDimension(row));
  return {
    ...make("svg", center, size, color ?? CodableColor.white),
    svgContent: markup,
    svgUseColor: color !== undefined,
  };
}

/** The size with its longer side brought into the range, whose upper end wins in small rows. */
function scaledSvgSize(natural: Size, largest: number): Size {
  const longest = Math.max(natural.width, natural.height, 1);
  const scale = clamp(longest, SMALLEST_SVG, largest) / longest;
  return { width: natural.width * scale, height: natural.height * scale };
}
