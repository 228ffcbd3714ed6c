import { DocumentEditing } from "#domain/canvas/DocumentEditing.ts";
import {
  type Alignment,
  type CenterAxis,
  type MatchMode,
  ShapeArrange,
} from "#domain/canvas/ShapeArrange.ts";
import { ShapeFactories } from "#domain/canvas/ShapeFactories.ts";
import type { Point, Size } from "#domain/core/geometry.ts";
import { ColorPalette } from "#domain/document/ColorPalette.ts";
import { ProjectData } from "#domain/document/ProjectData.ts";
import type {
  CanvasShapeModel,
  CodableColor,
  ScreenshotRow,
  ShapeType,
} from "#domain/document/records.ts";
import type { LocaleOverrideField } from "#domain/localization/LocaleOverrideField.ts";
import { type Editing, NUDGE_UNDO_DELAY_MS } from "./editing.ts";
import { shapesActionName } from "./shapesActionName.ts";

export type ShapeEdit = (shape: CanvasShapeModel) => CanvasShapeModel;

/** Where a new shape goes: in the middle of what is visible of the row unless a point is given. */
export interface ShapePlace {
  readonly rowId: string;
  readonly center?: Point | undefined;
}

const MATCH_NAMES: Readonly<Record<MatchMode, string>> = {
  position: "Match Position",
  size: "Match Size",
  both: "Match Position & Size",
};

/** Edits, adds, removes and arranges shapes. Edits of the selection read it when they run. */
export function createShapeActions(editing: Editing) {
  const { get, ordered, apply, applyNow, applyEdit, applyInBurst, host } = editing;

  /** The selection's row and its shapes, when any is selected. */
  function selected(): { rowId: string; ids: ReadonlySet<string> } | undefined {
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

  /** In drawing order, as stored. */
  function selectedShapes(): readonly CanvasShapeModel[] {
    const { rowId, shapeIds } = get().selection;
    const row = ProjectData.row(get().document, rowId);
    return row?.shapes.filter(({ id }) => shapeIds.has(id)) ?? [];
  }

  function nudge(dx: number, dy: number): void {
    ordered(() => {
      const target = selected();
      if (!target) return;
      const { croppingShapeId, document } = get();
      if (croppingShapeId !== undefined) {
        get().nudgeImageCrop(target.rowId, croppingShapeId, { x: dx, y: dy });
        return;
      }
      const moved = DocumentEditing.moveShapes(document, target.rowId, target.ids, dx, dy);
      const name = shapesActionName("Move", target.ids.size);
      applyInBurst("nudge", name, NUDGE_UNDO_DELAY_MS, moved);
    });
  }

  function updateShape(rowId: string, shapeId: string, edit: ShapeEdit, continuous = false): void {
    ordered(() =>
      applyEdit(`${rowId}/${shapeId}`, "Edit Shape", continuous, (data) =>
        DocumentEditing.updateShape(data, rowId, shapeId, edit),
      ),
    );
  }

  function updateShapes(
    rowId: string,
    ids: ReadonlySet<string>,
    actionName: string,
    edit: ShapeEdit,
  ): void {
    apply(actionName, (data) => DocumentEditing.updateShapes(data, rowId, ids, edit));
  }

  function updateSelectedShapes(edit: ShapeEdit, continuous = false): void {
    ordered(() => {
      const target = selected();
      if (!target) return;
      const { rowId, ids } = target;
      applyEdit(`${rowId}/${[...ids].join(",")}`, "Edit Shapes", continuous, (data) =>
        DocumentEditing.updateShapes(data, rowId, ids, edit),
      );
    });
  }

  /** Adds a new shape on top of the selected row, or of the one that the place names. */
  function insertBuilt(
    place: ShapePlace | undefined,
    build: (row: ScreenshotRow, center: Point) => CanvasShapeModel | undefined,
  ): void {
    ordered(() => {
      const { document, selection, previewingRows, rowViewport } = get();
      const row = ProjectData.row(document, place?.rowId ?? selection.rowId);
      if (!row || previewingRows.has(row.id)) return;
      const center =
        place?.center ?? ShapeFactories.placementCenter(row, rowViewport(row.id)?.visibleCenterX());
      const shape = build(row, center);
      if (!shape) return;
      applyNow("Add Shape", (data) => DocumentEditing.addShape(data, row.id, shape));
      get().selectShape(row.id, shape.id);
    });
  }

  function toggleLock(): void {
    ordered(() => {
      const target = selected();
      const shapes = selectedShapes();
      if (!target || shapes.length === 0) return;
      const locks = shapes.some(({ isLocked }) => !isLocked);
      applyNow(locks ? "Lock" : "Unlock", (data) =>
        DocumentEditing.setLocked(data, target.rowId, target.ids, locks),
      );
    });
  }

  function centerShapes(rowId: string, ids: ReadonlySet<string>, axis: CenterAxis): void {
    ordered(() => {
      const row = ProjectData.row(get().document, rowId);
      const movable = row?.shapes.filter(({ id, isLocked }) => ids.has(id) && !isLocked) ?? [];
      applyNow(movable.length === 1 ? "Center Element" : "Center Elements", (data) =>
        ShapeArrange.center(data, rowId, ids, axis),
      );
    });
  }

  return {
    selectedShapes,
    nudge,
    updateShape,
    updateShapes,
    updateSelectedShapes,
    deleteShape: (rowId: string, shapeId: string): void =>
      apply("Delete Shape", (data) =>
        DocumentEditing.deleteShapes(data, rowId, new Set([shapeId])),
      ),
    deleteSelection: (): void =>
      applyToSelection("Delete Shapes", (data, rowId, ids) =>
        DocumentEditing.deleteShapes(data, rowId, ids),
      ),
    clearShapeImage: (rowId: string, shapeId: string): void =>
      apply("Clear Screenshot", (data) => DocumentEditing.clearShapeImage(data, rowId, shapeId)),
    insertShape: (type: ShapeType, place?: ShapePlace): void =>
      insertBuilt(place, (row, center) =>
        ShapeFactories.defaultShape(type, row, center, host.textHeight),
      ),
    insertSvg: (
      markup: string,
      naturalSize: Size,
      color?: CodableColor,
      place?: ShapePlace,
    ): void =>
      insertBuilt(place, (row, center) =>
        ShapeFactories.svg(row, center, markup, naturalSize, color),
      ),
    replaceSvg: (
      rowId: string,
      shapeId: string,
      markup: string,
      naturalSize: Size,
      color?: CodableColor,
    ): void =>
      apply("Replace SVG", (data) =>
        DocumentEditing.replaceSvg(data, rowId, shapeId, markup, naturalSize, color),
      ),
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
    addPaletteColor: (color: CodableColor): void =>
      apply("Add Color to Palette", (data) => ColorPalette.adding(data, color)),
    removePaletteColor: (color: CodableColor): void =>
      apply("Remove Color from Palette", (data) => ColorPalette.removing(data, color)),
    resetLocaleOverrides: (rowId: string, ids: ReadonlySet<string>): void =>
      apply("Reset Override", (data) => DocumentEditing.resetLocaleOverrides(data, rowId, ids)),
    clearLocaleOverrideField: (rowId: string, shapeId: string, field: LocaleOverrideField): void =>
      apply("Reset Override", (data) =>
        DocumentEditing.clearLocaleOverrideField(data, rowId, shapeId, field),
      ),
    removeShapeFillImage: (rowId: string, shapeId: string): void =>
      apply("Remove Fill Image", (data) => DocumentEditing.setFillImage(data, rowId, shapeId)),
  };
}
