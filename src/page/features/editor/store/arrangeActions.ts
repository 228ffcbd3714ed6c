import { DocumentEditing } from "#domain/canvas/DocumentEditing.ts";
import { Reach } from "#domain/canvas/Reach.ts";
import {
  type Alignment,
  type CenterAxis,
  type MatchMode,
  ShapeArrange,
} from "#domain/canvas/ShapeArrange.ts";
import { ProjectData } from "#domain/document/ProjectData.ts";
import { ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";
import { createSelectionEdits } from "./createSelectionEdits.ts";
import { type Editing, NUDGE_UNDO_DELAY_MS } from "./editing.ts";
import { shapesActionName } from "./shapesActionName.ts";
import { shownRow } from "./shownShapes.ts";

const MATCH_NAMES: Readonly<Record<MatchMode, string>> = {
  position: "Match Position",
  size: "Match Size",
  both: "Match Position & Size",
};

/** Where shapes stand, in what order they are drawn, and whether they are held there. */
export function createArrangeActions(editing: Editing) {
  const { get, apply, applyInBurst } = editing;
  const { withShapes, applyToSelection } = createSelectionEdits(editing);

  function nudge(dx: number, dy: number): void {
    withShapes((rowId, ids) => {
      get().commitTextEdit();
      const { croppingShapeId } = get();
      if (croppingShapeId !== undefined && ids.has(croppingShapeId)) {
        get().nudgeImageCrop(rowId, croppingShapeId, { x: dx, y: dy });
        return;
      }
      const actionName = shapesActionName("Move", ids.size);
      applyInBurst("nudge", actionName, NUDGE_UNDO_DELAY_MS, (document) => {
        const shown = shownRow(document, rowId);
        if (!shown) return document;
        const { row, shapes } = shown;
        const moving = shapes.filter(({ id, isLocked }) => ids.has(id) && !isLocked);
        const way = Reach.limited(ScreenshotRow.size(row), moving, { dx, dy });
        return DocumentEditing.moveShapes(document, row.id, ids, way.dx, way.dy);
      });
    });
  }

  function toggleLock(): void {
    withShapes((rowId, ids) => {
      const row = ProjectData.row(get().document, rowId);
      const shapes = row?.shapes.filter(({ id }) => ids.has(id)) ?? [];
      const locks = shapes.some(({ isLocked }) => !isLocked);
      apply(locks ? "Lock" : "Unlock", (data) =>
        DocumentEditing.setLocked(data, rowId, ids, locks),
      );
    });
  }

  function centerShapes(rowId: string, ids: ReadonlySet<string>, axis: CenterAxis): void {
    const row = ProjectData.row(get().document, rowId);
    const movable = row?.shapes.filter(({ id, isLocked }) => ids.has(id) && !isLocked) ?? [];
    apply(movable.length === 1 ? "Center Element" : "Center Elements", (data) =>
      ShapeArrange.center(data, rowId, ids, axis),
    );
  }

  return {
    nudge,
    toggleLock,
    bringSelectionToFront: (): void =>
      applyToSelection("Bring to Front", (data, rowId, ids) =>
        DocumentEditing.reorderShapes(data, rowId, ids, true),
      ),
    sendSelectionToBack: (): void =>
      applyToSelection("Send to Back", (data, rowId, ids) =>
        DocumentEditing.reorderShapes(data, rowId, ids, false),
      ),
    alignSelection: (alignment: Alignment): void =>
      applyToSelection("Align Shapes", (data, rowId, ids) =>
        ShapeArrange.align(data, rowId, ids, alignment),
      ),
    matchSelectionGeometry: (sourceId: string, mode: MatchMode): void =>
      applyToSelection(MATCH_NAMES[mode], (data, rowId, ids) =>
        ShapeArrange.matchGeometry(data, rowId, ids, sourceId, mode),
      ),
    centerShapes,
  };
}
