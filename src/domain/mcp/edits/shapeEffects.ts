/** What surrounds and fills a shape: outline, gradient, shadow and the plate behind a text. */
import { ShapeProperties } from "#domain/canvas/ShapeProperties.ts";
import { Fill } from "#domain/document/fills/Fill.ts";
import { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import type { ShadowConfig } from "#domain/document/shapes/ShadowConfig.ts";
import { TextProperties } from "#domain/text/TextProperties.ts";
import { withFields } from "../FieldArgument.ts";
import type { MCPArguments } from "../MCPArguments.ts";
import { SHADOW_ARGUMENTS, TEXT_BACKGROUND_ARGUMENTS } from "../tools/shapeProperties.ts";
import { parseGradient } from "./parseGradient.ts";

/**
 * Applied from the inside out: outline, fill, shadow, then plate. Each step returns the shape
 * itself when its arguments are absent.
 */
export function withEffects(shape: CanvasShapeModel, args: MCPArguments): CanvasShapeModel {
  return withPlate(withShadow(withFill(withOutline(shape, args), args), args), args);
}

function withOutline(shape: CanvasShapeModel, args: MCPArguments): CanvasShapeModel {
  // The colour and width that were sent must already be on the shape here, since this just adds
  // whichever is missing. A stored width of 0 counts as missing, so a colour sent alone becomes
  // visible.
  switch (wantsOutline(args)) {
    case true:
      return {
        ...shape,
        outlineColorData: shape.outlineColorData ?? CanvasShapeModel.defaultOutlineColor,
        outlineWidth: shape.outlineWidth || CanvasShapeModel.DEFAULT_OUTLINE_WIDTH,
      };
    case false:
      return ShapeProperties.withOutline(shape, false);
    default:
      return shape;
  }
}

/** Nothing is drawn without both a colour and a width: either brings the other, a width of 0 ends both. */
function wantsOutline(args: MCPArguments): boolean | undefined {
  const width = args.number("outline_width");
  // A width decides by itself: colour "#000000" with width 0 gives false. A colour alone gives
  // true, and with neither the answer is undefined, which leaves the outline as it is.
  return width === undefined ? args.color("outline_color") && true : width > 0;
}

function withFill(shape: CanvasShapeModel, args: MCPArguments): CanvasShapeModel {
  const gradient = parseGradient(args, "fill_gradient");
  const filled = gradient ? Fill.ontoShape(shape, { style: "gradient", gradient }) : shape;
  // Taken after the gradient so that it has the last word when both are sent.
  const style = args.oneOf("fill_style", ["color", "gradient"]);
  return style ? ShapeProperties.withFillStyle(filled, style) : filled;
}

function withShadow(shape: CanvasShapeModel, args: MCPArguments): CanvasShapeModel {
  // Null takes the shadow away, a missing argument leaves it, and an empty object switches it on.
  if (args.isNull("shadow")) return { ...shape, shadow: undefined };
  const given = args.object("shadow");
  if (!given) return shape;
  // Starts from the stored shadow, so fields that weren't sent survive: a new radius leaves an
  // opacity of 0.5 in place.
  const shadow: ShadowConfig = { ...shape.shadow, enabled: true };
  return { ...shape, shadow: withFields(shadow, given, SHADOW_ARGUMENTS) };
}

function withPlate(shape: CanvasShapeModel, args: MCPArguments): CanvasShapeModel {
  if (args.isNull("text_background")) return TextProperties.withTextBackground(shape, false);
  const given = args.object("text_background");
  if (!given) return shape;
  // Any plate argument brings the plate into being, so one without a colour gets the default,
  // while an existing colour is kept.
  const { textBackgroundColorData = TextProperties.defaultTextBackgroundColor } = shape;
  const plated = withFields(
    { ...shape, textBackgroundColorData },
    given,
    TEXT_BACKGROUND_ARGUMENTS,
  );
  // The rule for outlines is applied to the nested arguments, and after their values are on the
  // shape; a sent width of 9 therefore stays and just gains a colour.
  switch (wantsOutline(given)) {
    case true:
      return {
        ...plated,
        textBackgroundOutlineColorData:
          plated.textBackgroundOutlineColorData ?? CanvasShapeModel.defaultOutlineColor,
        textBackgroundOutlineWidth:
          plated.textBackgroundOutlineWidth || CanvasShapeModel.DEFAULT_OUTLINE_WIDTH,
      };
    case false:
      return TextProperties.withTextBackgroundOutline(plated, false);
    default:
      return plated;
  }
}
