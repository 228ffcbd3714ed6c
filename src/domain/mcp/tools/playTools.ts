/*
 * Declares the pair of tools that plan and then carry out a Google Play screenshot upload. Both
 * take the same selection of rows, locales and image type, so the arguments of a preview can be
 * sent again for the upload with confirm added.
 */
import { GP_IMAGE_TYPES } from "#domain/googlePlay/GPImageType.ts";
import { Schema } from "../Schema.ts";
import { projectIdSchema } from "./sharedProperties.ts";
import { jobMode } from "./storeProperties.ts";

/**
 * Spread into both schemas, so a property added here reaches preview and upload alike. Being
 * listed here makes nothing required; each tool names its required arguments itself. image_type is
 * one value for the whole call: given two rows of different types, leave it out so that each row's
 * type comes from its size.
 */
const playUploadProperties = {
  project_id: projectIdSchema,
  package_name: Schema.string("Google Play application id (default: the project's linked package)"),
  row_ids: Schema.array(
    Schema.string("Row UUID"),
    "Rows to upload; defaults to rows that are not App Store-only",
  ),
  locale_codes: Schema.array(
    Schema.string("Project locale code"),
    "Locales to upload; defaults to those Play lists",
  ),
  image_type: Schema.string(
    "Image type for each included row; defaults to detected size",
    GP_IMAGE_TYPES,
  ),
};

/** Uploads to Google Play. */
export const playTools = {
  preview_play_upload: {
    description:
      "Plan a Google Play screenshot upload without contacting Play: rows, " +
      "image types, listing languages, screenshot counts and preflight issues.",
    inputSchema: Schema.object(playUploadProperties, ["project_id"]),
  },

  upload_play_screenshots: {
    description:
      "Render and upload a project's Google Play screenshots, replacing " +
      "included sets. Defaults to saving a draft. Requires confirm=true; " +
      "preview_play_upload checks the plan first. Returns a job " +
      "envelope; poll get_sync_job_status when it is still running.",
    inputSchema: Schema.object(
      {
        ...playUploadProperties,
        confirm: Schema.boolean("Must be true to write to Google Play"),
        send_for_review: Schema.boolean(
          "Send for review instead of leaving a draft (default false). If a review is running, " +
            "even one of an app update, Google cancels it and starts over with all changes",
        ),
        mode: jobMode,
      },
      ["project_id", "confirm"],
    ),
  },
};
