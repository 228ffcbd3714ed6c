/** Every property but the text that an agent may give a shape. */
import { ShapeProperties } from "#domain/canvas/ShapeProperties.ts";
import { CanvasShapeModelDevice } from "#domain/deviceFrames/CanvasShapeModelDevice.ts";
import { DEVICE_CATEGORIES } from "#domain/deviceFrames/DeviceCategory.ts";
import { type ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";
import { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import { TextProperties } from "#domain/text/TextProperties.ts";
import { withFields } from "../FieldArgument.ts";
import type { MCPArguments } from "../MCPArguments.ts";
import { deviceFrame } from "../rowArguments.ts";
import { SHAPE_ARGUMENTS } from "../tools/shapeProperties.ts";
import { requireFont } from "./editTargets.ts";
import type { MCPEditContext } from "./MCPEdit.ts";
import { withEffects } from "./shapeEffects.ts";

/** Refuses what `styled` would trip over, before anything else is checked. */
export function validateShapeArgs(args: MCPArguments, { fonts }: MCPEditContext): void {
  args.color("color");
  args.color("outline_color");
  deviceFrame(args);
  requireFont(args, fonts);
}

export function styled(
  shape: CanvasShapeModel,
  row: ScreenshotRow,
  args: MCPArguments,
  context: MCPEditContext,
): CanvasShapeModel {
  const placed = withLayout(shape, row, args);
  const spaced = withLineHeight(placed, args, context);
  // Artwork keeps its own colours until it is told to take one.
  const colored =
    shape.type === "svg" && args.has("color") ? { ...spaced, svgUseColor: true } : spaced;
  return withEffects(colored, args);
}

/** A frame decides the category too. */
export function withDevice(shape: CanvasShapeModel, args: MCPArguments): CanvasShapeModel {
  const category = args.oneOf("device_category", DEVICE_CATEGORIES);
  const generic =
    category === undefined || category === shape.deviceCategory
      ? shape
      : CanvasShapeModelDevice.selectingAbstractDevice(shape, category);
  const frame = deviceFrame(args);
  const device = frame ? CanvasShapeModelDevice.selectingRealFrame(generic, frame) : generic;
  // With a size, too, the top left corner stays, as with a size alone.
  const isSized = args.has("width") || args.has("height");
  return isSized ? { ...device, x: shape.x, y: shape.y } : device;
}

/** What the arguments set by themselves, and the size: for one language, its place, size and font. */
export function withLayout(
  shape: CanvasShapeModel,
  row: ScreenshotRow,
  args: MCPArguments,
): CanvasShapeModel {
  const width = args.number("width");
  const height = args.number("height");
  const set = withFields(shape, args, SHAPE_ARGUMENTS);
  const wide = withSide(set, row, "width", width);
  const isWhole = width !== undefined && CanvasShapeModel.locksAspectRatioOnResize(wide);
  return isWhole ? wide : withSide(wide, row, "height", height);
}

/** A side that is sent back as it was read stays, also one below the least that can be chosen. */
function withSide(
  shape: CanvasShapeModel,
  row: ScreenshotRow,
  side: "width" | "height",
  value: number | undefined,
): CanvasShapeModel {
  if (value === undefined || value === shape[side]) return shape;
  return ShapeProperties.withGeometry(row, shape, side, value);
}

function withLineHeight(
  shape: CanvasShapeModel,
  args: MCPArguments,
  context: MCPEditContext,
): CanvasShapeModel {
  const multiple = lineHeightMultiple(args, shape, context);
  return multiple === undefined ? shape : TextProperties.withLineHeight(shape, multiple);
}

/** Extra points between lines are turned into whole percents of the font's own line height. */
function lineHeightMultiple(
  args: MCPArguments,
  shape: CanvasShapeModel,
  { naturalLineHeight }: MCPEditContext,
): number | undefined {
  const multiple = args.number("line_height");
  if (multiple !== undefined) return TextProperties.clampLineHeightMultiple(multiple);
  const lineSpacing = args.number("line_spacing");
  if (lineSpacing === undefined) return undefined;
  const fontSize = CanvasShapeModel.resolvedFontSize(shape);
  const natural = naturalLineHeight(fontSize, shape.fontWeight ?? TextProperties.REGULAR_WEIGHT);
  const spaced = { ...shape, lineHeightMultiple: undefined, lineSpacing };
  return TextProperties.lineHeightPercent(spaced, natural) / 100;
}
