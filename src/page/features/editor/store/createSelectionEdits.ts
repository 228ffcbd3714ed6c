import type { ProjectData } from "#domain/document/ProjectData.ts";
import type { Brought } from "./createSelecting.ts";
import type { Editing } from "./editing.ts";

/** What the commands for selected shapes share. */
export function createSelectionEdits({ withSelection, apply }: Editing) {
  /** Runs the command when any shape is selected. */
  function withShapes(command: (rowId: string, ids: ReadonlySet<string>) => Brought | void): void {
    withSelection(({ rowId, shapeIds }) =>
      rowId !== undefined && shapeIds.size > 0 ? command(rowId, shapeIds) : undefined,
    );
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
