/** Snapshots of projects whose fonts are loaded, as `withProject` hands them out. */
import { ProjectData } from "#domain/document/ProjectData.ts";
import { MCPSnapshot } from "#domain/mcp/MCPSnapshot.ts";
import type { SnapshotContext } from "#domain/mcp/snapshots/SnapshotContext.ts";
import { nextTurn } from "#render/nextTurn.ts";
import { measureFaults } from "#render/templates/textOverflow.ts";
import { lacksLetters } from "#render/text/lacksLetters.ts";
import { textOverflows } from "#render/text/measureText.ts";
import { createDragWait } from "./givingWay.ts";
import type { ProjectTarget } from "./withProject.ts";

/**
 * By default the faults come straight from `textOverflows` and `lacksLetters`; `projectSnapshot`
 * passes in the ones it has measured beforehand instead.
 */
export function snapshotContext(
  includeTranslations = true,
  faults = { overflows: textOverflows, lacksLetters },
): SnapshotContext {
  return { ...faults, includeTranslations };
}

export async function projectSnapshot(
  { project: { id, name }, data, loader }: ProjectTarget,
  rowIds?: ReadonlySet<string>,
  includeTranslations = true,
) {
  const dragsEnd = createDragWait();
  // Faults are measured only for the rows that are asked for, or for all of them without `rowIds`.
  // The full `data.rows` still goes to `MCPSnapshot.project` below, with `rowIds` beside it.
  const rows = data.rows.filter((row) => !rowIds || rowIds.has(row.id));
  // One drag wait serves the whole measurement: each pause first gives up the turn, then waits on
  // `dragsEnd`.
  const giveWay = () => nextTurn().then(dragsEnd);
  const faults = await measureFaults({ ...data, rows }, loader, giveWay);

  const state = ProjectData.resolvedLocaleState(data);
  const context = snapshotContext(includeTranslations, faults);
  return MCPSnapshot.project(id, name, data.rows, state, context, rowIds);
}
