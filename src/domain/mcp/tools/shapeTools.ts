import { DEVICE_CATEGORIES } from "#domain/deviceFrames/DeviceCategory.ts";
import { SHAPE_TYPES } from "#domain/document/shapes/shapeTypes.ts";
import { ARRANGE_ACTIONS } from "../arrangements.ts";
import { Schema } from "../Schema.ts";
import { shapeProperties } from "./shapeProperties.ts";
import { projectIdSchema } from "./sharedProperties.ts";
import { deviceCategoryNote, deviceFrameIdNote, MCP_FILE_STAGING_HINT } from "./sharedTexts.ts";

/** Edits of shapes, their pictures and devices. */
export const shapeTools = {
  add_shape: {
    description:
      "Add a shape to a row, styled in the same call: it accepts every " +
      "update_shape field. Position defaults to the center of the given template " +
      "column. Types: rectangle, circle, star, text, device (phone/tablet " +
      "frame), svg (bundled preset, see list_catalog), image (from file path).",
    inputSchema: Schema.object(
      {
        ...shapeProperties,
        project_id: projectIdSchema,
        row_id: Schema.string("Row UUID"),
        type: Schema.string("Shape type", SHAPE_TYPES),
        template_index: Schema.integer("Column index to center the shape in (default 0)"),
        svg_preset: Schema.string(
          "Bundled SVG preset name (svg shapes) — list_catalog kind svg_presets",
        ),
        image_path: Schema.string("Absolute file path of an image (image shapes)"),
      },
      ["row_id", "type"],
    ),
  },

  update_shape: {
    description:
      "Patch shape properties; only provided fields change. Text edits apply to the " +
      "base locale (use set_translation for other locales, set_locale_layout for " +
      "per-locale position and size). Text with per-range formatting (a highlighted " +
      "word) reports it in get_project as text_runs; replacing `text` alone keeps only " +
      "the first span's style, so edit formatted text through text_runs. Shape-level " +
      "color/font/alignment/spacing fields restyle every span, translations included.",
    inputSchema: Schema.object(
      {
        ...shapeProperties,
        project_id: projectIdSchema,
        shape_id: Schema.string("Shape UUID"),
        z_order: Schema.string("Move within the stacking order", ["front", "back"]),
      },
      ["shape_id"],
    ),
  },

  delete_shape: {
    description: "Delete a shape.",
    inputSchema: Schema.object(
      { project_id: projectIdSchema, shape_id: Schema.string("Shape UUID") },
      ["shape_id"],
    ),
  },

  duplicate_shape: {
    description:
      "Copy a shape with its translations and images. With to_columns, places " +
      "a copy at the same spot in every other column (or only those left/right " +
      "of it), like a headline repeated on each screenshot; otherwise one copy " +
      "at an offset. Returns the new shape (single copy) or the row.",
    inputSchema: Schema.object(
      {
        project_id: projectIdSchema,
        shape_id: Schema.string("Shape UUID"),
        to_columns: Schema.string("Copy into other columns", ["all", "left", "right"]),
        offset_x: Schema.number("Single copy: horizontal offset (default 50)"),
        offset_y: Schema.number("Single copy: vertical offset (default 50)"),
      },
      ["shape_id"],
    ),
  },

  arrange_shapes: {
    description:
      "Align or distribute shapes of one row (locked shapes are " +
      "skipped), or center them in their own screenshot column.",
    inputSchema: Schema.object(
      {
        project_id: projectIdSchema,
        shape_ids: Schema.array(
          Schema.string("Shape UUID"),
          "Shapes in one row; align needs 2+, distribute 3+, center 1+",
        ),
        action: Schema.string("What to do", ARRANGE_ACTIONS),
      },
      ["shape_ids", "action"],
    ),
  },

  replace_image: {
    description:
      "Put an image into one device frame or image shape — one column, " +
      "unlike import_screenshots which refills the whole row. Pass " +
      "locale for a language's own screenshot; omitting it writes the " +
      "base locale. Returns the locale written and shape snapshot. " +
      MCP_FILE_STAGING_HINT,
    inputSchema: Schema.object(
      {
        project_id: projectIdSchema,
        shape_id: Schema.string("Device or image shape UUID"),
        image_path: Schema.string("Absolute file path of the image"),
        locale: Schema.string(
          "Locale the image is for (default: the base image every language falls back to)",
        ),
      },
      ["shape_id", "image_path"],
    ),
  },

  import_screenshots: {
    description:
      "Import screenshot images from file paths into a row's device frames. " +
      "Images fill device-holding columns in order starting from the first, " +
      "replacing existing screenshots; extra images append columns. To change " +
      "just one column, use replace_image with its device or image shape_id. " +
      "Pass locale to identify the images' language; without it they land in " +
      "the project's active locale. The response echoes the locale written. " +
      MCP_FILE_STAGING_HINT,
    inputSchema: Schema.object(
      {
        project_id: projectIdSchema,
        row_id: Schema.string("Row UUID"),
        paths: Schema.array(
          Schema.string("Absolute file path"),
          "Image file paths in desired order",
        ),
        locale: Schema.string(
          'Locale these images belong to, e.g. "de-DE". Use the base locale code for the ' +
            "images every other locale falls back to. Defaults to the project's active locale.",
        ),
        max_templates_per_row: Schema.integer("Cap on columns to create (optional)"),
      },
      ["row_id", "paths"],
    ),
  },

  set_all_devices: {
    description:
      "Switch every unlocked device frame in a row (or the whole " +
      "project) to one frame or category, keeping the screenshots — " +
      "e.g. to restyle a project from iPhone 17 to iPhone 17 Pro.",
    inputSchema: Schema.object({
      project_id: projectIdSchema,
      row_id: Schema.string("Row UUID (default: every row)"),
      device_frame_id: Schema.string("Device frame id — " + deviceFrameIdNote),
      device_category: Schema.string(
        "Abstract device category, when no specific frame is wanted: " + deviceCategoryNote,
        DEVICE_CATEGORIES,
      ),
    }),
  },
};
