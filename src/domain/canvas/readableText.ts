import type { Point, Size } from "../core/geometry.ts";
import { CodableColor } from "../document/fills/CodableColor.ts";
import { Fill } from "../document/fills/Fill.ts";
import { GradientConfig } from "../document/fills/GradientConfig.ts";
import { ScreenshotRow } from "../document/rows/ScreenshotRow.ts";
import { CanvasShapeModel } from "../document/shapes/CanvasShapeModel.ts";
import { ShapeRotation } from "../document/shapes/ShapeRotation.ts";

/** Where a line is asked for what lies behind it, by its length. */
const PLACES_IN_LINE = [0.1, 0.3, 0.5, 0.7, 0.9];

/** The text in black or white, whichever can be read where it stands. */
export function readableText(row: ScreenshotRow, text: CanvasShapeModel): CanvasShapeModel {
  return { ...text, colorData: isOnLight(row, text) ? CodableColor.black : CodableColor.white };
}

/** Whether most of the text's line lies on what is known to be light. */
function isOnLight(row: ScreenshotRow, text: CanvasShapeModel): boolean {
  const { x, y, width, height, rotation } = text;
  const light = PLACES_IN_LINE.filter((part) => {
    const way = ShapeRotation.toCanvas({ x: (part - 0.5) * width, y: 0 }, rotation);
    return isLight(groundAt(row, { x: x + width / 2 + way.x, y: y + height / 2 + way.y }));
  });
  return light.length > PLACES_IN_LINE.length / 2;
}

/** The colour behind the point; none where a picture is. */
function groundAt(row: ScreenshotRow, { x, y }: Point): CodableColor | undefined {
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
