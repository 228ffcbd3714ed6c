import { ASC_PLATFORMS } from "#domain/appStoreConnect/ASCPlatform.ts";
import { Schema } from "../Schema.ts";
import { appOrProject } from "./storeProperties.ts";

/** Product page experiments of App Store Connect. */
export const experimentTools = {
  list_app_store_experiments: {
    description:
      "List product page optimization experiments newest first, with " +
      "state, traffic, treatments, editability and product page version.",
    inputSchema: Schema.object({
      ...appOrProject,
      platform: Schema.string("Filter platform", ASC_PLATFORMS),
    }),
  },

  prepare_app_store_experiment_treatment: {
    description:
      "Use or create an editable experiment and treatment, and add each " +
      "product page locale. Reuses a treatment of the same name. Returns " +
      "experiment_treatment_id for screenshot preview or creative upload.",
    inputSchema: Schema.object(
      {
        ...appOrProject,
        experiment_id: Schema.string("Existing experiment id"),
        experiment_name: Schema.string("New experiment name, instead of experiment_id"),
        platform: Schema.string("New experiment platform", ASC_PLATFORMS),
        traffic_proportion: Schema.integer("New experiment traffic: 25, 50, 75 or 100"),
        treatment_id: Schema.string("Existing treatment id"),
        treatment_name: Schema.string("Treatment name, instead of treatment_id"),
        confirm: Schema.boolean("Must be true to write to App Store Connect"),
      },
      ["confirm"],
    ),
  },

  submit_app_store_experiment: {
    description:
      "Submit an editable experiment to App Review. " +
      "Refuses a pending submission holding other items.",
    inputSchema: Schema.object(
      {
        ...appOrProject,
        experiment_id: Schema.string("Experiment id"),
        confirm: Schema.boolean("Must be true to submit to App Review"),
      },
      ["experiment_id", "confirm"],
    ),
  },

  start_app_store_experiment: {
    description: "Start an accepted experiment, showing treatments to live App Store traffic.",
    inputSchema: Schema.object(
      {
        experiment_id: Schema.string("Experiment id"),
        confirm: Schema.boolean("Must be true to start the experiment"),
      },
      ["experiment_id", "confirm"],
    ),
  },
};
