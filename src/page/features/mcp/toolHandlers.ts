import type { MCPToolName } from "#domain/mcp/MCPToolCatalog.ts";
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
import type { ToolHandler } from "./ToolHandler.ts";

/** What runs each tool. The host answers for jobs itself. */
export const toolHandlers: Partial<Record<MCPToolName, ToolHandler>> = {
  list_templates: listTemplates,
  list_projects: listProjects,
  get_project: getProject,
  create_project: createProject,
  rename_project: renameProject,
  delete_project: deleteProject,
  switch_project: switchProject,
  link_project_stores: linkProjectStores,

  list_catalog: listCatalog,
  render_preview: renderPreview,
  export_project: exportProjectTool,
};
