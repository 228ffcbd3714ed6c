import type { Point, Size } from "../core/geometry.ts";
import { CodableColor } from "../document/fills/CodableColor.ts";
import { Fill } from "../document/fills/Fill.ts";
import { GradientConfig } from "../document/fills/GradientConfig.ts";
import { ScreenshotRow } from "../document/rows/ScreenshotRow.ts";
import { CanvasShapeModel } from "../document/shapes/CanvasShapeModel.ts";
import { ShapeRotation } from "../document/shapes/ShapeRotation.ts";
import type { MeasureTextHeight } from "../text/MeasureTextHeight.ts";
import { ShapeFactories } from "./ShapeFactories.ts";

/** A headline takes the larger size where it has room. */
const SCALES = [1, 0.55];

/**
 * A text that can be read: around the point if somebody aimed at it, else beside the device that stands in
 * the middle.
 */
export function newText(
  row: ScreenshotRow,
  center: Point,
  textHeight: MeasureTextHeight,
  isAimed: boolean,
): CanvasShapeModel {
  const text =
    (isAimed ? undefined : headline(row, center, textHeight)) ??
    ShapeFactories.defaultText(row, center, textHeight);
  return {
    ...text,
    colorData: isLight(groundOf(row, text)) ? CodableColor.black : CodableColor.white,
  };
}

function headline(
  row: ScreenshotRow,
  center: Point,
  textHeight: MeasureTextHeight,
): CanvasShapeModel | undefined {
  const width = 0.85 * row.templateWidth;
  const rooms = freeRooms(row, center);
  for (const scale of SCALES) {
    const text = ShapeFactories.defaultText(row, center, textHeight, { width, scale });
    for (const { top, bottom } of rooms) {
      const free = bottom - top - text.height;
      // Its lines may come close to the device, but not to the edge.
      const y = Math.min(top + Math.max(0, free / 2), row.templateHeight - text.height);
      if (free > -0.2 * text.height) return { ...text, y };
    }
  }
  return undefined;
}

interface Room {
  readonly top: number;
  readonly bottom: number;
}

/**
 * Above and below the device in the middle of the screenshot, or all of one without that, as far as its texts
 * leave it free.
 */
function freeRooms(row: ScreenshotRow, center: Point): readonly Room[] {
  const index = ScreenshotRow.templateIndexAt(row, center.x);
  const shapes = ScreenshotRow.activeShapes(row).filter(
    (shape) => ScreenshotRow.owningTemplateIndex(row, shape) === index,
  );
  const texts = shapes.filter(({ type }) => type === "text");
  const freeRoom = (top: number, bottom: number): Room => {
    const there = texts.filter(({ y, height }) => y < bottom && y + height > top);
    return { top: Math.max(top, ...there.map(({ y, height }) => y + height)), bottom };
  };
  const devices = shapes.filter(({ type }) => type === "device");
  if (!ScreenshotRow.hitShape(row, center, devices)) return [freeRoom(0, row.templateHeight)];
  return [
    freeRoom(0, Math.min(...devices.map(({ y }) => y))),
    freeRoom(Math.max(...devices.map(({ y, height }) => y + height)), row.templateHeight),
  ];
}

/** The colour behind the middle of the text; none where a picture is. */
function groundOf(row: ScreenshotRow, text: CanvasShapeModel): CodableColor | undefined {
  const x = text.x + text.width / 2;
  const y = text.y + text.height / 2;
  const grounds = ScreenshotRow.activeShapes(row).filter(hidesBackground);
  const shape = ScreenshotRow.hitShape(row, { x, y }, grounds);
  if (shape?.type === "device") return CodableColor.white;
  if (shape) {
    const [halfWidth, halfHeight] = [shape.width / 2, shape.height / 2];
    const fromMiddle = { x: x - shape.x - halfWidth, y: y - shape.y - halfHeight };
    const turned = ShapeRotation.toLocal(fromMiddle, shape.rotation);
    const within = { x: turned.x + halfWidth, y: turned.y + halfHeight };
    return colorAt(Fill.ofShape(shape), within, shape);
  }
  const index = ScreenshotRow.templateIndexAt(row, x);
  const { fill, width, left } = ScreenshotRow.backgroundFill(row, index);
  const within = x - ScreenshotRow.templateOriginX(row, index) + left;
  const size = { width, height: row.templateHeight };
  return colorAt(Fill.ofBackground(fill), { x: within, y }, size);
}

/** Whether the shape is known to be of colours through which nothing shines. */
function hidesBackground(shape: CanvasShapeModel): boolean {
  if (shape.opacity < 1) return false;
  // An empty screen is white.
  if (shape.type === "device") return shape.screenshotFileName === undefined;
  if (!CanvasShapeModel.typeSupportsFillImage(shape.type)) return false;
  const fill = Fill.ofShape(shape);
  if (fill.style === "color") return fill.color.opacity === 1;
  return (
    fill.style === "gradient" &&
    fill.gradient.stops.every(({ colorData }) => colorData.opacity === 1)
  );
}

function colorAt(fill: Fill, point: Point, size: Size): CodableColor | undefined {
  if (fill.style === "gradient") return GradientConfig.colorAt(fill.gradient, point, size);
  return fill.style === "color" ? fill.color : undefined;
}

function isLight(color: CodableColor | undefined): boolean {
  return color !== undefined && 0.3 * color.red + 0.6 * color.green + 0.1 * color.blue > 0.6;
}
