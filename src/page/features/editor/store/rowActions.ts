import { ASCDisplayType } from "#domain/appStoreConnect/ASCDisplayType.ts";
import { type NewRowDefaults } from "#domain/canvas/NewRowDefaults.ts";
import { RowEditing, type RowPlace } from "#domain/canvas/RowEditing.ts";
import type { CenterAxis } from "#domain/canvas/ShapeArrange.ts";
import type { DeviceCategory } from "#domain/deviceFrames/DeviceCategory.ts";
import type { CodableColor } from "#domain/document/fills/CodableColor.ts";
import { ProjectData } from "#domain/document/ProjectData.ts";
import type { ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";
import type { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import type { ShapeType } from "#domain/document/shapes/shapeTypes.ts";
import { newRowDefaults } from "#page/settings/appSettings.ts";
import { NO_SHAPES } from "./EditorData.ts";
import type { Editing } from "./editing.ts";
import { createRepeatedMoves } from "./repeatedMoves.ts";

/** Edits of rows, and of all devices or shape types of a row. */
export function createRowActions(editing: Editing) {
  const { get, select, apply, applyEdit, show, unwritten } = editing;
  const moves = createRepeatedMoves(editing);

  const rowOf = (rowId: string) => ProjectData.row(get().document, rowId);

  /** One undo step that is named after what the row is like. */
  function applyToRow(
    rowId: string,
    nameFor: (row: ScreenshotRow) => string,
    edit: (document: ProjectData) => ProjectData,
  ): void {
    const row = rowOf(rowId);
    if (row) apply(nameFor(row), edit);
  }

  function insertRow(actionName: string, defaults: () => NewRowDefaults, place?: RowPlace): void {
    get().commitPendingEdits();
    const inserted = RowEditing.insertRow(get().document, defaults(), place);
    if (!inserted) return;
    apply(actionName, () => inserted.data);
    get().selectRow(inserted.rowId);
  }

  function addRow(place?: RowPlace): void {
    const beside = place ? (place.after ? " Below" : " Above") : "";
    insertRow(`Add New Row${beside}`, newRowDefaults, place);
  }

  /** A row of one screenshot in the size of an App Store header or search picture. */
  function addCreativeAssetRow(type: ASCDisplayType): void {
    const size = ASCDisplayType.creativeCanvasSize(type);
    if (!size) return;
    const defaults = { ...newRowDefaults(), size, templateCount: 1 };
    const row = RowEditing.makeDefault(defaults, { label: ASCDisplayType.shortLabel(type) });
    apply("Add New Row", (data) => ({ ...data, rows: [...data.rows, row] }));
    get().selectRow(row.id);
  }

  function deleteRow(rowId: string): void {
    get().commitPendingEdits();
    const { document, selection } = get();
    const index = document.rows.findIndex(({ id }) => id === rowId);
    const edited = RowEditing.deleteRow(document, rowId);
    if (edited === document) return;
    apply("Delete Row", () => edited);
    if (selection.rowId !== rowId) return;
    const { rows } = get().document;
    get().selectRow((rows[index] ?? rows[index - 1])?.id);
  }

  function duplicateRow(rowId: string): void {
    get().commitPendingEdits();
    const plan = RowEditing.planRowDuplicate(get().document, rowId);
    if (!plan) return;
    void unwritten.copy(plan.shapes.copies);
    apply("Duplicate Row", (data) => RowEditing.duplicateRow(data, plan));
    select({ rowId: plan.id, shapeIds: NO_SHAPES });
  }

  function moveRow(clickedId: string, up: boolean): void {
    const { rows } = get().document;
    const moved = moves.movedBy(clickedId, !up);
    const index = rows.findIndex(({ id }) => id === moved);
    const displaced = rows[index + (up ? -1 : 1)]?.id;
    if (index < 0 || displaced === undefined) return;
    apply(`Move Row ${up ? "Up" : "Down"}`, (data) => RowEditing.moveRow(data, moved, up));
    moves.note(moved, displaced, !up);
  }

  /** Kept in the project, but no step of its own: it changes what one looks at. */
  function toggleRowCollapsed(rowId: string): void {
    get().commitPendingEdits();
    show(
      RowEditing.updateRow(get().document, rowId, (row) => ({
        ...row,
        isCollapsed: !row.isCollapsed,
      })),
    );
  }

  function updateRow(
    rowId: string,
    actionName: string,
    edit: (row: ScreenshotRow) => ScreenshotRow,
    continuous = false,
  ): void {
    applyEdit(`${rowId}/row`, actionName, continuous, (data) =>
      RowEditing.updateRow(data, rowId, edit),
    );
  }

  function setDefaultDeviceBodyColor(rowId: string, color: CodableColor, continuous = false): void {
    applyEdit(`${rowId}/row/deviceColor`, "Change Device Color", continuous, (data) =>
      RowEditing.setDefaultDeviceBodyColor(data, rowId, color),
    );
  }

  return {
    addRow,
    addCreativeAssetRow,
    deleteRow,
    resetRow: (rowId: string): void =>
      apply("Reset Row", (data) => RowEditing.resetRow(data, rowId, newRowDefaults())),
    duplicateRow,
    moveRow,
    renameRow: (rowId: string, text: string): void =>
      apply("Edit Row Label", (data) => RowEditing.setLabel(data, rowId, text)),
    toggleRowCollapsed,
    toggleShowDevices: (rowId: string): void =>
      applyToRow(
        rowId,
        (row) => (RowEditing.showsDevices(row) ? "Hide Devices" : "Show Devices"),
        (data) => RowEditing.toggleShowDevices(data, rowId),
      ),
    toggleShowBorders: (rowId: string): void =>
      applyToRow(
        rowId,
        (row) => (row.showBorders ? "Hide Borders" : "Show Borders"),
        (data) =>
          RowEditing.updateRow(data, rowId, (row) => ({ ...row, showBorders: !row.showBorders })),
      ),
    updateRow,
    resizeRow: (rowId: string, width: number, height: number): void =>
      apply("Resize Row", (data) => RowEditing.resize(data, rowId, width, height)),
    setDefaultDevice: (rowId: string, category?: DeviceCategory, frameId?: string): void =>
      apply("Change Default Device", (data) =>
        RowEditing.setDefaultDevice(data, rowId, category, frameId),
      ),
    setDefaultDeviceBodyColor,
    setAllShapeTypesVisibility: (rowId: string, visible: boolean): void =>
      apply(visible ? "Show All" : "Hide All", (data) =>
        RowEditing.setAllShapeTypesVisibility(data, rowId, visible),
      ),
    toggleShapeTypeVisibility: (rowId: string, type: ShapeType): void =>
      applyToRow(
        rowId,
        (row) => `${row.hiddenShapeTypes.includes(type) ? "Show" : "Hide"} ${type} shapes`,
        (data) => RowEditing.toggleShapeTypeVisibility(data, rowId, type),
      ),
    deleteShapesOfType: (rowId: string, type: ShapeType): void =>
      apply(`Delete All ${type} shapes`, (data) =>
        RowEditing.deleteShapesOfType(data, rowId, type),
      ),
    centerAllDevices: (rowId: string, axis: CenterAxis): void =>
      applyToRow(
        rowId,
        (row) => (RowEditing.movableDevices(row).length === 1 ? "Center Device" : "Center Devices"),
        (data) => RowEditing.centerAllDevices(data, rowId, axis),
      ),
    /** New screenshots get the device, too. */
    changeAllDevices: (
      rowId: string,
      change: (device: CanvasShapeModel) => CanvasShapeModel,
      category: DeviceCategory | undefined,
      frameId?: string,
    ): void =>
      apply("Change All Row Devices", (data) => {
        const changed = RowEditing.changeAllDevices(data, rowId, change);
        return RowEditing.setDefaultDevice(changed, rowId, category, frameId);
      }),
    clearAllDeviceImages: (rowId: string): void =>
      apply("Reset All Images", (data) => RowEditing.clearAllDeviceImages(data, rowId)),
  };
}
