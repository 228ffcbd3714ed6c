/*
 * Maps the name of each tool that isn't a job tool to the function that runs it, so a caller needs
 * only the name to find its handler. The editing tools are generated from the catalog's list,
 * while the others are entered by hand. The record type ties both to the tool table: a name in
 * MCPToolName without an entry here is a type error, unless it is one of the excluded job tools.
 */
import { EDITING_TOOLS } from "#domain/mcp/MCPToolCatalog.ts";
import type { JobToolName } from "#domain/mcp/tools/jobTools.ts";
import type { MCPEditingToolName, MCPToolName } from "#domain/mcp/tools/toolTable.ts";
import { batch, setTranslations } from "./batchTools.ts";
import { exportProjectTool } from "./exportProjectTool.ts";
import { listCatalog } from "./listCatalog.ts";
import {
  createProject,
  deleteProject,
  linkProjectStores,
  renameProject,
  switchProject,
} from "./projectEdits.ts";
import { getProject, listProjects, listTemplates } from "./projectTools.ts";
import { renderPreview } from "./renderPreview.ts";
import { editTool } from "./runEdits.ts";
import { uploadAppStoreCreativeAssets } from "./stores/creativeAssetTool.ts";
import {
  listAppStoreExperiments,
  prepareAppStoreExperimentTreatment,
  startAppStoreExperiment,
  submitAppStoreExperiment,
} from "./stores/experimentTools.ts";
import {
  getAppStoreMetadata,
  listAppStoreApps,
  updateAppStoreDescription,
  updateAppStoreMetadata,
} from "./stores/listingTools.ts";
import { previewPlayUpload, uploadPlayScreenshots } from "./stores/playTools.ts";
import {
  applyAppStoreScreenshots,
  previewAppStoreScreenshots,
} from "./stores/screenshotSyncTools.ts";
import type { ToolHandler } from "./ToolHandler.ts";
import { redo, undo } from "./undoTools.ts";

/**
 * Each editing tool gets its handler from editTool, which is told only the name.
 * Object.fromEntries forgets which keys it was given, so the cast restores them. The compiler
 * therefore doesn't check this part: it holds only as long as EDITING_TOOLS contains every
 * MCPEditingToolName, and a name left out of that list would have no handler at run time.
 */
const editTools = Object.fromEntries(EDITING_TOOLS.map((name) => [name, editTool(name)])) as Record<
  MCPEditingToolName,
  ToolHandler
>;

/** What runs each tool. The host answers for jobs itself. */
export const toolHandlers: Readonly<Record<Exclude<MCPToolName, JobToolName>, ToolHandler>> = {
  list_templates: listTemplates,
  list_projects: listProjects,
  get_project: getProject,
  create_project: createProject,
  rename_project: renameProject,
  delete_project: deleteProject,
  switch_project: switchProject,
  link_project_stores: linkProjectStores,

  ...editTools,
  batch,
  set_translations: setTranslations,
  undo,
  redo,

  list_catalog: listCatalog,
  render_preview: renderPreview,
  export_project: exportProjectTool,

  list_app_store_apps: listAppStoreApps,
  get_app_store_metadata: getAppStoreMetadata,
  update_app_store_metadata: updateAppStoreMetadata,
  update_app_store_description: updateAppStoreDescription,

  list_app_store_experiments: listAppStoreExperiments,
  prepare_app_store_experiment_treatment: prepareAppStoreExperimentTreatment,
  submit_app_store_experiment: submitAppStoreExperiment,
  start_app_store_experiment: startAppStoreExperiment,

  preview_app_store_screenshot_sync: previewAppStoreScreenshots,
  apply_app_store_screenshot_sync: applyAppStoreScreenshots,
  upload_app_store_creative_assets: uploadAppStoreCreativeAssets,

  preview_play_upload: previewPlayUpload,
  upload_play_screenshots: uploadPlayScreenshots,
};
