/** The library of projects, as agents see and change it. */
import { mcpResult, type MCPToolResult } from "#domain/mcp/MCPToolResult.ts";
import { projectList } from "#domain/mcp/snapshots/projectList.ts";
import { activeProjectId, visibleProjects } from "./findProject.ts";

export async function listTemplates(): Promise<MCPToolResult> {
  const templates = await host.listTemplates();
  return mcpResult({ templates: templates.map(({ id, name }) => ({ id, name })) });
}

export async function listProjects(): Promise<MCPToolResult> {
  return mcpResult({ projects: projectList(await visibleProjects(), activeProjectId()) });
}
