import type { MCPToolName } from "#domain/mcp/MCPToolCatalog.ts";
import { getProject, listProjects, listTemplates } from "./projectTools.ts";
import type { ToolHandler } from "./ToolHandler.ts";

/** What runs each tool. The host answers for jobs itself. */
export const toolHandlers: Partial<Record<MCPToolName, ToolHandler>> = {
  list_templates: listTemplates,
  list_projects: listProjects,
  get_project: getProject,
};
