import { DEVICE_CATEGORIES } from "#domain/deviceFrames/DeviceCategory.ts";
import { Schema } from "../Schema.ts";
import { backgroundProperties, projectIdSchema } from "./sharedProperties.ts";
import { deviceCategoryNote, deviceFrameIdNote } from "./sharedTexts.ts";

/** Edits of rows, and of the screenshot columns in them, which arguments call templates. */
export const rowTools = {
  add_row: {
    description: "Add a screenshot row (appended at the end unless an anchor row is given).",
    inputSchema: Schema.object({
      project_id: projectIdSchema,
      before_row_id: Schema.string("Insert above this row UUID"),
      after_row_id: Schema.string("Insert below this row UUID"),
      label: Schema.string("Row label"),
      size: Schema.string('Screenshot size like "1242x2688"'),
    }),
  },

  update_row: {
    description:
      "Patch row properties: label, size, background (color, gradient or image, per " +
      "language if needed), blur, spanning, device visibility, default device, upload " +
      "exclusion. Only provided fields change. Per-column backgrounds: update_template.",
    inputSchema: Schema.object(
      {
        ...backgroundProperties,
        project_id: projectIdSchema,
        row_id: Schema.string("Row UUID"),
        label: Schema.string("Row label"),
        width: Schema.number("Template width in pixels"),
        height: Schema.number("Template height in pixels"),
        span_background: Schema.boolean(
          "Render the background once across all columns instead of per column",
        ),
        show_device: Schema.boolean("Show or hide device frames in this row"),
        device_category: Schema.string(
          "Default device category for the row: " + deviceCategoryNote,
          DEVICE_CATEGORIES,
        ),
        device_frame_id: Schema.string(
          "Default device frame id for the row — " + deviceFrameIdNote,
        ),
        exclude_from_upload: Schema.boolean("Leave this row out of App Store Connect uploads"),
      },
      ["row_id"],
    ),
  },

  move_row: {
    description: "Move a row up or down.",
    inputSchema: Schema.object(
      {
        project_id: projectIdSchema,
        row_id: Schema.string("Row UUID"),
        direction: Schema.string("Direction", ["up", "down"]),
      },
      ["row_id", "direction"],
    ),
  },

  delete_row: {
    description: "Delete a row and its shapes.",
    inputSchema: Schema.object({ project_id: projectIdSchema, row_id: Schema.string("Row UUID") }, [
      "row_id",
    ]),
  },

  duplicate_row: {
    description: "Copy a row (shapes, translations, images) right below it.",
    inputSchema: Schema.object(
      {
        project_id: projectIdSchema,
        row_id: Schema.string("Row UUID"),
        label: Schema.string('Label for the copy (default: "<label> copy")'),
      },
      ["row_id"],
    ),
  },

  add_template: {
    description:
      "Add a screenshot column to a row (appended at the end unless an anchor is given).",
    inputSchema: Schema.object(
      {
        project_id: projectIdSchema,
        row_id: Schema.string("Row UUID"),
        before_template_id: Schema.string("Insert before this template UUID"),
        after_template_id: Schema.string("Insert after this template UUID"),
      },
      ["row_id"],
    ),
  },

  remove_template: {
    description: "Remove a screenshot column from a row.",
    inputSchema: Schema.object(
      {
        project_id: projectIdSchema,
        row_id: Schema.string("Row UUID"),
        template_id: Schema.string("Template UUID"),
      },
      ["row_id", "template_id"],
    ),
  },

  update_template: {
    description:
      "Give one screenshot column its own background instead " +
      "of the row's: set override_background true plus any " +
      "background fields, or false to follow the row again.",
    inputSchema: Schema.object(
      {
        ...backgroundProperties,
        project_id: projectIdSchema,
        row_id: Schema.string("Row UUID"),
        template_id: Schema.string("Template (column) UUID"),
        override_background: Schema.boolean(
          "Use this column's own background (default: " +
            "true when any background field is given)",
        ),
      },
      ["row_id", "template_id"],
    ),
  },

  duplicate_template: {
    description: "Copy a screenshot column and the shapes on it, inserted right after it.",
    inputSchema: Schema.object(
      {
        project_id: projectIdSchema,
        row_id: Schema.string("Row UUID"),
        template_id: Schema.string("Template (column) UUID"),
      },
      ["row_id", "template_id"],
    ),
  },

  move_template: {
    description: "Move a screenshot column to another position; the shapes on it move with it.",
    inputSchema: Schema.object(
      {
        project_id: projectIdSchema,
        row_id: Schema.string("Row UUID"),
        template_id: Schema.string("Template (column) UUID"),
        to_index: Schema.integer("New 0-based column position"),
      },
      ["row_id", "template_id", "to_index"],
    ),
  },
};
