/** How the fields of the property panels read and write a shape of any kind. */
import { clamp, roundedHalfAway } from "../core/numbers.ts";
import { parseDecimal, parseInteger } from "../core/typedNumbers.ts";
import type { BackgroundStyle } from "../document/fills/BackgroundFields.ts";
import { BackgroundImageConfig } from "../document/fills/BackgroundImageConfig.ts";
import { GradientConfig } from "../document/fills/GradientConfig.ts";
import { ScreenshotRow } from "../document/rows/ScreenshotRow.ts";
import { CanvasShapeModel } from "../document/shapes/CanvasShapeModel.ts";
import type { ShapeType } from "../document/shapes/shapeTypes.ts";

const GEOMETRY_AXES = ["x", "y", "width", "height"] as const;
export type GeometryAxis = (typeof GEOMETRY_AXES)[number];

/** The x field counts from the screenshot that owns the shape; the others show what is stored. */
export const ShapeProperties = {
  GEOMETRY_AXES,
  CORNER_RADIUS_RANGE: { min: 0, max: 500 },
  OUTLINE_WIDTH_RANGE: { min: 1, max: 50 },
  STAR_POINTS_RANGE: { min: 3, max: 20 },
  geometryValue,
  parseGeometry,
  withGeometry,
  opacityPercent,
  parseOpacity,
  formatRotation,
  parseRotation,
  hasOutline,
  withOutline,
  withFillStyle,
  commonType,
};

function geometryValue(row: ScreenshotRow, shape: CanvasShapeModel, axis: GeometryAxis): number {
  const origin = axis === "x" ? ScreenshotRow.shapeTemplateOriginX(row, shape) : 0;
  return roundedHalfAway(shape[axis] - origin);
}

function parseGeometry(text: string): number | undefined {
  const value = parseDecimal(text);
  return value === undefined ? undefined : roundedHalfAway(value);
}

/** A typed size keeps the top left corner, the least size and, where locked, the proportions. */
function withGeometry(
  row: ScreenshotRow,
  shape: CanvasShapeModel,
  axis: GeometryAxis,
  value: number,
): CanvasShapeModel {
  if (axis === "x") {
    return { ...shape, x: value + ScreenshotRow.shapeTemplateOriginX(row, shape) };
  }
  if (axis === "y") return { ...shape, y: value };
  if (CanvasShapeModel.locksAspectRatioOnResize(shape)) {
    return { ...shape, ...CanvasShapeModel.aspectLockedSize(shape, value, shape[axis]) };
  }
  return { ...shape, [axis]: Math.max(value, CanvasShapeModel.minResizeSize(shape)) };
}

function opacityPercent(shape: CanvasShapeModel): number {
  return roundedHalfAway(shape.opacity * 100);
}

function parseOpacity(text: string): number | undefined {
  const percent = parseInteger(text);
  return percent === undefined ? undefined : clamp(percent, 0, 100) / 100;
}

function formatRotation(degrees: number): string {
  return String(roundedHalfAway(degrees * 10) / 10);
}

function parseRotation(text: string): number | undefined {
  const degrees = parseDecimal(text);
  return degrees === undefined ? undefined : CanvasShapeModel.normalizedRotation(degrees);
}

function hasOutline(shape: CanvasShapeModel): boolean {
  return (shape.outlineWidth ?? 0) > 0;
}

function withOutline(shape: CanvasShapeModel, isOn: boolean): CanvasShapeModel {
  return {
    ...shape,
    outlineColorData: isOn ? CanvasShapeModel.defaultOutlineColor : undefined,
    outlineWidth: isOn ? CanvasShapeModel.DEFAULT_OUTLINE_WIDTH : undefined,
  };
}

/** The settings of the other styles stay stored, so that switching back finds them again. */
function withFillStyle(shape: CanvasShapeModel, style: BackgroundStyle): CanvasShapeModel {
  switch (style) {
    case "color":
      return { ...shape, fillStyle: undefined };
    case "gradient":
      return {
        ...shape,
        fillStyle: style,
        fillGradientConfig: shape.fillGradientConfig ?? GradientConfig.make(),
      };
    case "image":
      return {
        ...shape,
        fillStyle: style,
        fillImageConfig: shape.fillImageConfig ?? BackgroundImageConfig.make(),
      };
  }
}

/** The type that all the shapes share. */
function commonType(shapes: readonly CanvasShapeModel[]): ShapeType | undefined {
  const type = shapes[0]?.type;
  return shapes.every((shape) => shape.type === type) ? type : undefined;
}
