import type { ProjectData } from "#domain/document/ProjectData.ts";
import type { Editing } from "./editing.ts";

export interface SelectedShapes {
  readonly rowId: string;
  readonly ids: ReadonlySet<string>;
}

/** What the edits of selected shapes share. They read the selection when they run. */
export function createSelectionEdits({ get, ordered, applyNow }: Editing) {
  /** The selection's row and its shapes, when any is selected. */
  function selected(): SelectedShapes | undefined {
    const { rowId, shapeIds } = get().selection;
    return rowId !== undefined && shapeIds.size > 0 ? { rowId, ids: shapeIds } : undefined;
  }

  /** An edit of the selection as one undo step. */
  function applyToSelection(
    actionName: string,
    edit: (document: ProjectData, rowId: string, ids: ReadonlySet<string>) => ProjectData,
  ): void {
    ordered(() => {
      const target = selected();
      if (target) applyNow(actionName, (data) => edit(data, target.rowId, target.ids));
    });
  }

  return { selected, applyToSelection };
}
