/** The projects that agents' tools name. */
import type { MCPArguments } from "#domain/mcp/MCPArguments.ts";
import { MCPToolError } from "#domain/mcp/MCPToolError.ts";
import { type Project, sameId } from "#domain/project/Project.ts";
import { ProjectIndex } from "#domain/project/ProjectIndex.ts";
import { mcpApp, inEditor } from "./mcpApp.ts";

/** The projects that aren't deleted, in stored order. */
export async function visibleProjects(): Promise<readonly Project[]> {
  return ProjectIndex.visibleProjects(ProjectIndex.fromFile(await host.readProjectIndex()));
}

/** The library's entry of the project, if that isn't deleted. */
export async function savedProject(id: string): Promise<Project | undefined> {
  return (await visibleProjects()).find((project) => sameId(project.id, id));
}

export async function findProject(id: string): Promise<Project> {
  const project = inEditor(id)?.project ?? (await savedProject(id));
  if (!project) throw MCPToolError.notFound(`Project ${id}`);
  return project;
}

/** Serves tools that never fall back to the open project. */
export async function requireProject(args: MCPArguments): Promise<Project> {
  return findProject(args.uuid("project_id"));
}

/** The id of the project that the editor shows. */
export function activeProjectId(): string | undefined {
  return mcpApp.open?.project.id;
}
