import type { ProjectData } from "#domain/document/ProjectData.ts";
import type { Editing } from "./editing.ts";

/** What the commands for selected shapes share. */
export function createSelectionEdits({ get, apply }: Editing) {
  /** Runs the command when any shape is selected. */
  function withShapes(command: (rowId: string, ids: ReadonlySet<string>) => void): void {
    const { rowId, shapeIds } = get().selection;
    if (rowId !== undefined && shapeIds.size > 0) command(rowId, shapeIds);
  }

  /** An edit of the selection as one undo step. */
  function applyToSelection(
    actionName: string,
    edit: (document: ProjectData, rowId: string, ids: ReadonlySet<string>) => ProjectData,
  ): void {
    withShapes((rowId, ids) => apply(actionName, (data) => edit(data, rowId, ids)));
  }

  return { withShapes, applyToSelection };
}
