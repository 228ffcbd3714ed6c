import { DEVICE_CATEGORIES } from "#domain/deviceFrames/DeviceCategory.ts";
import { TEXT_ALIGNS, TEXT_VERTICAL_ALIGNS } from "#domain/document/shapes/textAligns.ts";
import { Schema } from "../Schema.ts";
import { gradientSchema, textRunsSchema } from "./sharedProperties.ts";
import { deviceCategoryNote, deviceFrameIdNote } from "./sharedTexts.ts";

const shadowSchema = Schema.object(
  {
    color: Schema.string("Shadow color as #RRGGBB (default black)"),
    opacity: Schema.number("0-1 (default 0.3)"),
    radius: Schema.number("Blur radius in model pixels, 0-150 (default 40)"),
    offset_x: Schema.number("Horizontal offset, -100-100 (default 0)"),
    offset_y: Schema.number("Vertical offset, -100-100 (default 30)"),
  },
  [],
  "Drop shadow; null removes it",
);

const textBackgroundSchema = Schema.object(
  {
    color: Schema.string("Plate color as #RRGGBB or #RRGGBBAA (default black)"),
    opacity: Schema.number("0-1"),
    radius: Schema.number("Corner radius"),
    padding: Schema.number("Padding around the text"),
    outline_color: Schema.string("Plate outline color"),
    outline_width: Schema.number("Plate outline width (0 removes it)"),
  },
  [],
  "Rounded plate behind text; null removes it",
);

/** What a shape may be given when it is added or changed. */
export const shapeProperties = {
  x: Schema.number("Left edge in model pixels"),
  y: Schema.number("Top edge in model pixels"),
  width: Schema.number("Width in model pixels"),
  height: Schema.number("Height in model pixels"),
  rotation: Schema.number("Rotation in degrees"),
  opacity: Schema.number("Opacity 0-1"),
  border_radius: Schema.number("Corner radius (rectangles, invisible device frames)"),
  color: Schema.string("Fill/text color as #RRGGBB or #RRGGBBAA"),
  text: Schema.string("Text content (base locale)"),
  text_runs: textRunsSchema,
  clear_text_formatting: Schema.boolean(
    "Drop per-range formatting, in the base text and every " +
      "translation, so the whole text uses the shape's own style",
  ),
  font_size: Schema.number("Font size"),
  font_name: Schema.string("Font family name — list_catalog kind fonts"),
  font_weight: Schema.integer("Font weight 100-900"),
  italic: Schema.boolean("Italic text"),
  uppercase: Schema.boolean("Render the text in capitals"),
  text_align: Schema.string("Horizontal text alignment", TEXT_ALIGNS),
  vertical_align: Schema.string("Vertical text alignment in the box", TEXT_VERTICAL_ALIGNS),
  letter_spacing: Schema.number("Letter spacing"),
  line_height: Schema.number(
    "Line height as a multiple of the font's natural line height, 0.5-2.0 (1 = default)",
  ),
  line_spacing: Schema.number(
    "Legacy: extra points between lines, converted to line_height. Prefer line_height",
  ),
  outline_color: Schema.string("Outline color as #RRGGBB"),
  outline_width: Schema.number("Outline width (0 removes the outline)"),
  shadow: shadowSchema,
  text_background: textBackgroundSchema,
  device_category: Schema.string(
    "Device category (device shapes): " + deviceCategoryNote,
    DEVICE_CATEGORIES,
  ),
  device_frame_id: Schema.string(
    "Device frame id (device shapes) — " +
      deviceFrameIdNote +
      "; also sets the matching category and aspect ratio",
  ),
  star_points: Schema.integer("Number of points (star shapes)"),
  clip_to_template: Schema.boolean("Clip the shape to its template column"),
  fill_style: Schema.string("Fill style for rectangles, circles, stars and text", [
    "color",
    "gradient",
  ]),
  fill_gradient: gradientSchema,
  shrink_to_fit: Schema.boolean(
    "Shrink text so every line fits the box in every locale (text shapes)",
  ),
  locked: Schema.boolean("Lock the shape against canvas interaction"),
};
