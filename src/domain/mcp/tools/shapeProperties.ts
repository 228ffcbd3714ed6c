import { ShapeProperties } from "#domain/canvas/ShapeProperties.ts";
import { clamp } from "#domain/core/numbers.ts";
import { DEVICE_CATEGORIES } from "#domain/deviceFrames/DeviceCategory.ts";
import { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import { ShadowConfig } from "#domain/document/shapes/ShadowConfig.ts";
import { TEXT_ALIGNS, TEXT_VERTICAL_ALIGNS } from "#domain/document/shapes/textAligns.ts";
import { fieldArguments, schemasOf } from "../FieldArgument.ts";
import { Schema } from "../Schema.ts";
import { gradientSchema, textRunsSchema } from "./sharedProperties.ts";
import { deviceCategoryNote, deviceFrameIdNote } from "./sharedTexts.ts";

const within =
  ({ min, max }: { readonly min: number; readonly max: number }) =>
  (value: number): number =>
    clamp(value, min, max);

const opacity = within(ShadowConfig.OPACITY_RANGE);
const offset = within(ShadowConfig.OFFSET_RANGE);
const shadow = fieldArguments<ShadowConfig>();
const shape = fieldArguments<CanvasShapeModel>();

export const SHADOW_ARGUMENTS = {
  color: shadow.color("colorData", "Shadow color as #RRGGBB (default black)"),
  opacity: shadow.number("opacity", "0-1 (default 0.3)", opacity),
  radius: shadow.number(
    "radius",
    "Blur radius in model pixels, 0-150 (default 40)",
    within(ShadowConfig.RADIUS_RANGE),
  ),
  offset_x: shadow.number("offsetX", "Horizontal offset, -100-100 (default 0)", offset),
  offset_y: shadow.number("offsetY", "Vertical offset, -100-100 (default 30)", offset),
};

export const TEXT_BACKGROUND_ARGUMENTS = {
  color: shape.color(
    "textBackgroundColorData",
    "Plate color as #RRGGBB or #RRGGBBAA (default black)",
  ),
  opacity: shape.number("textBackgroundOpacity", "0-1", opacity),
  radius: shape.number("textBackgroundCornerRadius", "Corner radius"),
  padding: shape.number("textBackgroundPadding", "Padding around the text"),
  outline_color: shape.color("textBackgroundOutlineColorData", "Plate outline color"),
  outline_width: shape.number("textBackgroundOutlineWidth", "Plate outline width (0 removes it)"),
};

/**
 * What a shape may be given when it is added or changed. What stands here as a schema alone depends on
 * other arguments: `shapeStyle`, `shapeEffects` and `shapeText` read it.
 */
export const SHAPE_ARGUMENTS = {
  x: shape.number("x", "Left edge in model pixels"),
  y: shape.number("y", "Top edge in model pixels"),
  width: Schema.number("Width in model pixels"),
  height: Schema.number("Height in model pixels"),
  rotation: shape.number("rotation", "Rotation in degrees", CanvasShapeModel.normalizedRotation),
  opacity: shape.number("opacity", "Opacity 0-1", opacity),
  border_radius: shape.number(
    "borderRadius",
    "Corner radius (rectangles, invisible device frames)",
  ),
  color: shape.color("colorData", "Fill/text color as #RRGGBB or #RRGGBBAA"),
  text: Schema.string("Text content (base locale)"),
  text_runs: textRunsSchema,
  clear_text_formatting: Schema.boolean(
    "Drop per-range formatting, in the base text and every " +
      "translation, so the whole text uses the shape's own style",
  ),
  font_size: shape.number("fontSize", "Font size"),
  font_name: shape.string("fontName", "Font family name — list_catalog kind fonts"),
  font_weight: shape.integer("fontWeight", "Font weight 100-900"),
  italic: shape.boolean("italic", "Italic text"),
  uppercase: shape.boolean("uppercase", "Render the text in capitals"),
  text_align: shape.oneOf("textAlign", "Horizontal text alignment", TEXT_ALIGNS),
  vertical_align: shape.oneOf(
    "textVerticalAlign",
    "Vertical text alignment in the box",
    TEXT_VERTICAL_ALIGNS,
  ),
  letter_spacing: shape.number("letterSpacing", "Letter spacing"),
  line_height: Schema.number(
    "Line height as a multiple of the font's natural line height, 0.5-2.0 (1 = default)",
  ),
  line_spacing: Schema.number(
    "Legacy: extra points between lines, converted to line_height. Prefer line_height",
  ),
  outline_color: shape.color("outlineColorData", "Outline color as #RRGGBB"),
  outline_width: shape.number("outlineWidth", "Outline width (0 removes the outline)"),
  shadow: Schema.object(schemasOf(SHADOW_ARGUMENTS), [], "Drop shadow; null removes it"),
  text_background: Schema.object(
    schemasOf(TEXT_BACKGROUND_ARGUMENTS),
    [],
    "Rounded plate behind text; null removes it",
  ),
  device_category: Schema.string(
    "Device category (device shapes): " + deviceCategoryNote,
    DEVICE_CATEGORIES,
  ),
  device_frame_id: Schema.string(
    "Device frame id (device shapes) — " +
      deviceFrameIdNote +
      "; also sets the matching category and aspect ratio",
  ),
  star_points: shape.integer(
    "starPointCount",
    "Number of points (star shapes)",
    within(ShapeProperties.STAR_POINTS_RANGE),
  ),
  clip_to_template: shape.boolean("clipToTemplate", "Clip the shape to its template column"),
  fill_style: Schema.string("Fill style for rectangles, circles, stars and text", [
    "color",
    "gradient",
  ]),
  fill_gradient: gradientSchema,
  shrink_to_fit: shape.boolean(
    "shrinkToFit",
    "Shrink text so every line fits the box in every locale (text shapes)",
  ),
  locked: shape.boolean("isLocked", "Lock the shape against canvas interaction"),
};

export const shapeProperties = schemasOf(SHAPE_ARGUMENTS);
