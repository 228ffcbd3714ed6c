import { DEVICE_CATEGORIES } from "#domain/deviceFrames/DeviceCategory.ts";
import { Schema } from "../Schema.ts";
import { projectIdSchema } from "./sharedProperties.ts";
import { deviceCategoryNote, deviceFrameIdNote } from "./sharedTexts.ts";

/** Finding, making and linking projects. */
export const projectTools = {
  list_templates: {
    description: "List bundled starter templates that create_project can instantiate.",
    inputSchema: Schema.object({}),
  },

  list_projects: {
    description: "List all projects with their ids, names, and which one is active.",
    inputSchema: Schema.object({}),
  },

  get_project: {
    description:
      "Full structured snapshot of a project: rows, template columns, " +
      "shapes, locales — including every id needed by other tools. All " +
      "coordinates/sizes are in model space (pixels of the target " +
      "screenshot). Works on any project, open in the app window or not.",
    inputSchema: Schema.object(
      {
        project_id: Schema.string("Project UUID — from list_projects"),
        row_ids: Schema.array(Schema.string("Row UUID"), "Only these rows (default: all)"),
        include_translations: Schema.boolean(
          "Include per-locale text, text runs and image overrides " +
            "(default true); false keeps large multilingual projects small",
        ),
      },
      ["project_id"],
    ),
  },

  create_project: {
    description:
      "Create a new project and switch to it. Pass template_id (from list_templates) " +
      "to instantiate a bundled template, or rows to configure a blank project.",
    inputSchema: Schema.object(
      {
        name: Schema.string("Project name"),
        template_id: Schema.string(
          "Bundled template id from list_templates; omit for a blank project",
        ),
        rows: Schema.array(
          Schema.object({
            label: Schema.string("Row label"),
            size: Schema.string('Screenshot size like "1242x2688" (width x height in pixels)'),
            template_count: Schema.integer("Number of screenshot columns (default 3)"),
            device_category: Schema.string(
              "Default device frame category: " + deviceCategoryNote,
              DEVICE_CATEGORIES,
            ),
            device_frame_id: Schema.string(
              "Specific device frame id (optional) — " + deviceFrameIdNote,
            ),
          }),
          "Row configurations for a blank project (ignored when template_id is set)",
        ),
      },
      ["name"],
    ),
  },

  rename_project: {
    description: "Rename a project.",
    inputSchema: Schema.object(
      { project_id: Schema.string("Project UUID"), name: Schema.string("New name") },
      ["project_id", "name"],
    ),
  },

  delete_project: {
    description: "Permanently delete a project and its files. This cannot be undone.",
    inputSchema: Schema.object({ project_id: Schema.string("Project UUID") }, ["project_id"]),
  },

  switch_project: {
    description: "Make a project the active one for editing.",
    inputSchema: Schema.object({ project_id: Schema.string("Project UUID") }, ["project_id"]),
  },

  link_project_stores: {
    description:
      "Link a project to its App Store Connect app " +
      "and/or Google Play package. Pass null to unlink.",
    inputSchema: Schema.object(
      {
        project_id: projectIdSchema,
        app_id: Schema.string("App Store Connect app id"),
        play_package_name: Schema.string("Google Play application id, e.g. com.example.app"),
      },
      ["project_id"],
    ),
  },
};
