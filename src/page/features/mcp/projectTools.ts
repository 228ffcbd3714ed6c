/** The library of projects, as agents read it. */
import type { MCPArguments } from "#domain/mcp/MCPArguments.ts";
import { mcpResult, type MCPToolResult } from "#domain/mcp/MCPToolResult.ts";
import { MCPSnapshot } from "#domain/mcp/MCPSnapshot.ts";
import { requireRowIds } from "#domain/mcp/requireRowIds.ts";
import { activeProjectId, requireProject, visibleProjects } from "./findProject.ts";
import { projectSnapshot } from "./projectSnapshot.ts";
import { withProject } from "./withProject.ts";

export async function listTemplates(): Promise<MCPToolResult> {
  const templates = await host.listTemplates();
  // Only the id and the name are handed on; whatever else the host tells of a template stays out
  // of the answer.
  return mcpResult({ templates: templates.map(({ id, name }) => ({ id, name })) });
}

export async function listProjects(): Promise<MCPToolResult> {
  return mcpResult({
    projects: MCPSnapshot.projectList(await visibleProjects(), activeProjectId()),
  });
}

export async function getProject(args: MCPArguments): Promise<MCPToolResult> {
  // The row ids are checked in here and not before, because `requireRowIds` needs the project's
  // data.
  return withProject(await requireProject(args), async (target) => {
    const rowIds = requireRowIds(args, target.data);
    // Translations are left out only on an explicit false: `??` replaces a missing argument, not
    // false.
    const includeTranslations = args.bool("include_translations") ?? true;
    return mcpResult(await projectSnapshot(target, rowIds, includeTranslations));
  });
}
