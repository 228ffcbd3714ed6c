import { IMAGE_FILL_MODES } from "#domain/document/fills/BackgroundImageConfig.ts";
import { GRADIENT_TYPES } from "#domain/document/fills/GradientConfig.ts";
import { Schema } from "../Schema.ts";

export const projectIdSchema = Schema.string(
  "Project UUID to edit — from list_projects. Recommended; " +
    "defaults to the project open in the app. A project that isn't " +
    "open is edited and saved directly (not undoable in the app)",
);

export const gradientSchema = Schema.object(
  {
    type: Schema.string("Gradient type", GRADIENT_TYPES),
    angle: Schema.number("Angle in degrees (default 135)"),
    center_x: Schema.number("Center X 0-1 for radial/angular (default 0.5)"),
    center_y: Schema.number("Center Y 0-1 for radial/angular (default 0.5)"),
    stops: Schema.array(
      Schema.object(
        {
          color: Schema.string("Stop color as #RRGGBB or #RRGGBBAA"),
          location: Schema.number("Stop position 0-1"),
        },
        ["color", "location"],
      ),
      "Color stops, at least 2",
    ),
  },
  ["stops"],
);

export const textRunsSchema = Schema.array(
  Schema.object(
    {
      text: Schema.string("This span's characters"),
      color: Schema.string("Span color as #RRGGBB or #RRGGBBAA (default: the shape's color)"),
      font_weight: Schema.integer("Font weight 100-900 (default: the shape's)"),
      font_size: Schema.number("Font size (default: the shape's)"),
      font_name: Schema.string(
        'Font family, or "system" for the system font (default: the shape\'s)',
      ),
      italic: Schema.boolean("Italic (default: the shape's)"),
      underline: Schema.boolean("Underline"),
      strikethrough: Schema.boolean("Strikethrough"),
    },
    ["text"],
  ),
  "Formatted text as styled spans, concatenated in order; replaces the text and all " +
    "per-range formatting. Read the current spans from get_project's text_runs and send " +
    "them back edited (e.g. change one word's color). Mutually exclusive with text.",
);

export const backgroundProperties = {
  background_color: Schema.string(
    "Solid background color as #RRGGBB; switches the background to color",
  ),
  background_gradient: gradientSchema,
  background_image_path: Schema.string(
    "Absolute path of a background image; switches the background to image",
  ),
  background_image_locale: Schema.string(
    "Locale the background image is for (default: the base, " +
      "which every language without its own falls back to)",
  ),
  background_fill_mode: Schema.string("How the background image fills the area", IMAGE_FILL_MODES),
  background_image_opacity: Schema.number("Background image opacity 0-1"),
  background_blur: Schema.number("Background blur radius in model pixels (0 = none)"),
};

export const translationProperties = {
  shape_id: Schema.string("Text shape UUID"),
  locale_code: Schema.string("Target locale code (must exist in the project)"),
  text: Schema.string("Translated text"),
  text_runs: textRunsSchema,
  auto_fit: Schema.boolean(
    "Fit overflowing text automatically (default " +
      "true); false leaves the box and font untouched",
  ),
};
