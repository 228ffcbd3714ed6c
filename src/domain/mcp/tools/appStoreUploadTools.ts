import { Schema } from "../Schema.ts";
import { projectIdSchema } from "./sharedProperties.ts";
import { appOrProject, experimentTreatment, jobMode } from "./storeProperties.ts";

/** Screenshots and creative assets for App Store Connect. */
export const appStoreUploadTools = {
  preview_app_store_screenshot_sync: {
    description:
      "Render a project's screenshots and compare exact checksums and order with App " +
      "Store Connect versions or one experiment treatment. Header/search rows upload with " +
      "upload_app_store_creative_assets. Returns a cached 15-minute plan through a job " +
      "envelope; poll get_sync_job_status for large previews. Ambiguous or incompatible " +
      "rows and locales are reported and skipped. Review changed sets before applying.",
    inputSchema: Schema.object(
      {
        ...appOrProject,
        experiment_treatment_id: experimentTreatment,
        version_ids: Schema.array(
          Schema.string("Version id"),
          "Versions to include (default every compatible editable version)",
        ),
        row_ids: Schema.array(
          Schema.string("Row UUID"),
          "Rows to include (default all non-excluded rows)",
        ),
        locale_codes: Schema.array(
          Schema.string("Project locale"),
          "Locales to include (default all)",
        ),
        mode: jobMode,
      },
      ["project_id"],
    ),
  },

  apply_app_store_screenshot_sync: {
    description:
      "Apply selected changed sets from a reviewed screenshot sync plan. " +
      "Requires confirm=true. Revalidates the project, rendered files and " +
      "remote listing before writing. Verified completed sets are remembered, " +
      "so retrying the identical request after a timeout does not upload them " +
      "twice. Poll get_sync_job_status for progress and partial results.",
    inputSchema: Schema.object(
      {
        project_id: projectIdSchema,
        plan_id: Schema.string("Cached preview plan id"),
        set_ids: Schema.array(
          Schema.string("Set id from the preview"),
          "Changed sets to apply; no duplicates",
        ),
        confirm: Schema.boolean("Must be true to change the listing"),
        mode: jobMode,
      },
      ["plan_id", "set_ids", "confirm"],
    ),
  },

  upload_app_store_creative_assets: {
    description:
      "Render and upload header and search artwork through the App Asset Library to " +
      "versions or one experiment treatment, replacing each locale's placements. " +
      "Identical bytes are left alone. Returns a job; poll get_sync_job_status.",
    inputSchema: Schema.object(
      {
        ...appOrProject,
        version_ids: Schema.array(
          Schema.string("Version id"),
          "Default every compatible editable version",
        ),
        experiment_treatment_id: experimentTreatment,
        row_ids: Schema.array(Schema.string("Row UUID"), "Default all header and search rows"),
        locale_codes: Schema.array(Schema.string("Project locale"), "Default all"),
        confirm: Schema.boolean("Must be true to write to App Store Connect"),
        mode: jobMode,
      },
      ["project_id", "confirm"],
    ),
  },
};
