import { Schema } from "../Schema.ts";
import { projectIdSchema } from "./sharedProperties.ts";

/** Many edits in one call, and the way back. */
export const batchTools = {
  batch: {
    description:
      "Apply several editing operations to one project in a single call: one undo " +
      "step in the app, and all-or-nothing — if any operation fails, none is applied " +
      "and the error names its index. Each operation is {tool, arguments} for one of " +
      "the editing tools (add_row, update_row, move_row, delete_row, add_template, " +
      "remove_template, add_shape, update_shape, delete_shape, replace_image, " +
      "import_screenshots, add_locale, remove_locale, set_translation, …); leave " +
      "project_id out of the operations. An id argument (row_id, shape_id, " +
      'before_row_id, …) of exactly "$N" is replaced by the id that operation N ' +
      "produced (the new row's or shape's id), so later operations can edit what " +
      "earlier ones created. Returns a compact record per operation, in order (ids, " +
      "auto-fit, import counts); call get_project with row_ids for full snapshots.",
    inputSchema: Schema.object(
      {
        project_id: projectIdSchema,
        operations: Schema.array(
          Schema.object(
            {
              tool: Schema.string('Editing tool name, e.g. "add_shape"'),
              arguments: {
                type: "object",
                description: "That tool's arguments, without project_id",
              },
            },
            ["tool"],
          ),
          "Operations, applied in order",
        ),
      },
      ["operations"],
    ),
  },

  undo: {
    description:
      "Undo the most recent edit in the project open in the app — the user's or " +
      "an agent's, exactly like Ctrl+Z. Edits to a project that isn't open are " +
      "saved directly and cannot be undone. Returns the name of the step undone.",
    inputSchema: Schema.object({
      project_id: Schema.string(
        "Must be the open project; guards against undoing in the wrong one",
      ),
    }),
  },

  redo: {
    description:
      "Redo the most recently undone edit in the project " +
      "open in the app, exactly like Ctrl+Shift+Z.",
    inputSchema: Schema.object({ project_id: Schema.string("Must be the open project") }),
  },
};
