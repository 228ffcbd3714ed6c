/** What surrounds and fills a shape: outline, gradient, shadow and the plate behind a text. */
import { ShapeProperties } from "#domain/canvas/ShapeProperties.ts";
import { clamp } from "#domain/core/numbers.ts";
import { Fill } from "#domain/document/fills/Fill.ts";
import type { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import { ShadowConfig } from "#domain/document/shapes/ShadowConfig.ts";
import { TextProperties } from "#domain/text/TextProperties.ts";
import type { MCPArguments } from "../MCPArguments.ts";
import { given } from "./given.ts";
import { parseGradient } from "./parseGradient.ts";

interface Range {
  readonly min: number;
  readonly max: number;
}

const { OPACITY_RANGE, OFFSET_RANGE, RADIUS_RANGE } = ShadowConfig;

export function withEffects(shape: CanvasShapeModel, args: MCPArguments): CanvasShapeModel {
  return withPlate(withShadow(withFill(withOutline(shape, args), args), args), args);
}

function withOutline(shape: CanvasShapeModel, args: MCPArguments): CanvasShapeModel {
  const outlineWidth = args.number("outline_width");
  if (outlineWidth !== undefined && outlineWidth <= 0) {
    return ShapeProperties.withOutline(shape, false);
  }
  return { ...shape, ...given({ outlineColorData: args.color("outline_color"), outlineWidth }) };
}

function withFill(shape: CanvasShapeModel, args: MCPArguments): CanvasShapeModel {
  const gradient = parseGradient(args, "fill_gradient");
  const filled = gradient ? Fill.ontoShape(shape, { style: "gradient", gradient }) : shape;
  const style = args.oneOf("fill_style", ["color", "gradient"]);
  return style ? ShapeProperties.withFillStyle(filled, style) : filled;
}

function withShadow(shape: CanvasShapeModel, args: MCPArguments): CanvasShapeModel {
  if (args.isNull("shadow")) return { ...shape, shadow: undefined };
  const shadow = args.object("shadow");
  if (!shadow) return shape;
  const set = given({
    colorData: shadow.color("color"),
    opacity: ranged(shadow, "opacity", OPACITY_RANGE),
    radius: ranged(shadow, "radius", RADIUS_RANGE),
    offsetX: ranged(shadow, "offset_x", OFFSET_RANGE),
    offsetY: ranged(shadow, "offset_y", OFFSET_RANGE),
  });
  return { ...shape, shadow: { ...shape.shadow, enabled: true, ...set } };
}

function withPlate(shape: CanvasShapeModel, args: MCPArguments): CanvasShapeModel {
  if (args.isNull("text_background")) return TextProperties.withTextBackground(shape, false);
  const plate = args.object("text_background");
  if (!plate) return shape;
  const outlineWidth = plate.number("outline_width");
  const set = given({
    textBackgroundColorData: plate.color("color"),
    textBackgroundOpacity: ranged(plate, "opacity", OPACITY_RANGE),
    textBackgroundCornerRadius: plate.number("radius"),
    textBackgroundPadding: plate.number("padding"),
    textBackgroundOutlineColorData: plate.color("outline_color"),
    textBackgroundOutlineWidth: outlineWidth,
  });
  const plated: CanvasShapeModel = {
    ...shape,
    textBackgroundColorData:
      shape.textBackgroundColorData ?? TextProperties.defaultTextBackgroundColor,
    ...set,
  };
  return outlineWidth !== undefined && outlineWidth <= 0
    ? TextProperties.withTextBackgroundOutline(plated, false)
    : plated;
}

function ranged(args: MCPArguments, key: string, { min, max }: Range): number | undefined {
  const value = args.number(key);
  return value === undefined ? undefined : clamp(value, min, max);
}
