import { MCP_JOB_MODES } from "../jobs/MCPJobSizing.ts";
import { Schema } from "../Schema.ts";
import { projectIdSchema } from "./sharedProperties.ts";

export const storeMetadataProperties = {
  project_id: projectIdSchema,
  app_id: Schema.string("App id, or use the project link"),
  version_id: Schema.string(
    "One version (default all when reading, every editable version when updating)",
  ),
};

export const appOrProject = {
  project_id: projectIdSchema,
  app_id: Schema.string("App id (default the project's linked app)"),
};

export const experimentTreatment = Schema.string(
  "Experiment treatment id from list_app_store_experiments or " +
    "prepare_app_store_experiment_treatment; not with version_ids",
);

export const jobMode = Schema.string("auto (default), sync or async", MCP_JOB_MODES);
