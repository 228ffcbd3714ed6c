/** Snapshots of projects whose fonts are loaded, as `withProject` hands them out. */
import { ProjectData } from "#domain/document/ProjectData.ts";
import { MCPSnapshot } from "#domain/mcp/MCPSnapshot.ts";
import type { SnapshotContext } from "#domain/mcp/snapshots/SnapshotContext.ts";
import type { Project } from "#domain/project/Project.ts";
import { textOverflows } from "#render/text/measureText.ts";

export function snapshotContext(includeTranslations = true): SnapshotContext {
  return { overflows: textOverflows, includeTranslations };
}

export function projectSnapshot(
  { id, name }: Project,
  data: ProjectData,
  rowIds?: ReadonlySet<string>,
  includeTranslations = true,
) {
  const state = ProjectData.resolvedLocaleState(data);
  const context = snapshotContext(includeTranslations);
  return MCPSnapshot.project(id, name, data.rows, state, context, rowIds);
}
