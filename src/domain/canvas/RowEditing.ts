/** Edits of whole rows. Each gives back the very same document when there is nothing to edit. */
import { newId } from "../core/newId.ts";
import { prefix } from "../core/prefix.ts";
import { ProjectData } from "../document/ProjectData.ts";
import { presetLabel } from "../document/rows/DisplayCategory.ts";
import { ScreenshotRow } from "../document/rows/ScreenshotRow.ts";
import { SHAPE_TYPES, type ShapeType } from "../document/shapes/shapeTypes.ts";
import {
  type DuplicatePlan,
  duplicatedShapes,
  planDuplicates,
  withCopiedOverrides,
} from "./edits/duplicates.ts";
import { replaceRow, withRow } from "./edits/editRow.ts";
import { makeDefaultRow } from "./edits/makeDefaultRow.ts";
import { type NewRowDefaults } from "./NewRowDefaults.ts";
import { withoutOrphans } from "./edits/overrideEdits.ts";
import { resizeRow } from "./edits/resizeRow.ts";
import {
  centerAllDevices,
  changeAllDevices,
  clearAllDeviceImages,
  movableDevices,
  setDefaultDevice,
  setDefaultDeviceBodyColor,
} from "./edits/rowDevices.ts";
import { deleteShapes } from "./edits/shapeEdits.ts";

export interface RowDuplicatePlan {
  /** The copy's id. */
  readonly id: string;
  readonly source: ScreenshotRow;
  readonly shapes: DuplicatePlan;
}

/** Next to which row a new one goes. */
export interface RowPlace {
  readonly rowId: string;
  readonly after: boolean;
}

/** Counted in Unicode code points. */
const MAX_LABEL_LENGTH = 50;

export const RowEditing = {
  makeDefault: makeDefaultRow,
  insertRow,
  deleteRow,
  resetRow,
  planRowDuplicate,
  duplicateRow,
  setLabel,
  moveRow,
  resize: resizeRow,
  setDefaultDevice,
  setDefaultDeviceBodyColor,
  setAllShapeTypesVisibility,
  toggleShapeTypeVisibility,
  toggleShowDevices,
  showsDevices,
  updateRow,
  deleteShapesOfType,
  movableDevices,
  centerAllDevices,
  changeAllDevices,
  clearAllDeviceImages,
};

/** A new row at the end or beside another one; nothing when that one is gone. */
function insertRow(
  data: ProjectData,
  defaults: NewRowDefaults,
  beside?: RowPlace,
): { data: ProjectData; rowId: string } | undefined {
  const neighbour = data.rows.findIndex((row) => row.id === beside?.rowId);
  if (beside && neighbour < 0) return undefined;
  const index = beside ? neighbour + (beside.after ? 1 : 0) : data.rows.length;
  const row = makeDefaultRow(defaults);
  return { data: { ...data, rows: data.rows.toSpliced(index, 0, row) }, rowId: row.id };
}

/** A document keeps its only row. */
function deleteRow(data: ProjectData, rowId: string): ProjectData {
  const row = ProjectData.row(data, rowId);
  if (!row || data.rows.length === 1) return data;
  const rows = data.rows.filter((other) => other !== row);
  return withoutOrphans({ ...data, rows }, shapeIds(row));
}

/** A new row in place of the old one, which passes on its size, its own name and its exclusion. */
function resetRow(data: ProjectData, rowId: string, defaults: NewRowDefaults): ProjectData {
  const row = ProjectData.row(data, rowId);
  if (!row) return data;
  const fresh = makeDefaultRow(defaults, {
    id: row.id,
    label: row.isLabelManuallySet ? row.label : undefined,
    width: row.templateWidth,
    height: row.templateHeight,
  });
  const { excludeFromAppStoreConnect } = row;
  return withoutOrphans(withRow(data, { ...fresh, excludeFromAppStoreConnect }), shapeIds(row));
}

function shapeIds(row: ScreenshotRow): ReadonlySet<string> {
  return new Set(row.shapes.map((shape) => shape.id));
}

function planRowDuplicate(data: ProjectData, rowId: string): RowDuplicatePlan | undefined {
  const row = ProjectData.row(data, rowId);
  return row && { id: newId(), source: row, shapes: planDuplicates(row.shapes, data.localeState) };
}

/** The planned copy right after its source. Both share their background pictures. */
function duplicateRow(data: ProjectData, { id, source, shapes }: RowDuplicatePlan): ProjectData {
  const copy: ScreenshotRow = {
    ...source,
    id,
    label: `${source.label} copy`,
    isLabelManuallySet: true,
    isCollapsed: false,
    templates: source.templates.map((template) => ({ ...template, id: newId() })),
    shapes: duplicatedShapes(shapes, (shape) => shape),
  };
  const index = data.rows.findIndex((row) => row.id === source.id);
  const rows = data.rows.toSpliced(index + 1, 0, copy);
  return withCopiedOverrides({ ...data, rows }, shapes);
}

/** A blank name brings back the automatic one. */
function setLabel(data: ProjectData, rowId: string, text: string): ProjectData {
  const name = prefix(text.trim(), MAX_LABEL_LENGTH);
  return updateRow(data, rowId, (row) => ({
    ...row,
    label: name || presetLabel(row.templateWidth, row.templateHeight),
    isLabelManuallySet: name !== "",
  }));
}

function moveRow(data: ProjectData, rowId: string, up: boolean): ProjectData {
  const index = data.rows.findIndex((row) => row.id === rowId);
  const row = data.rows[index];
  const neighbour = data.rows[index + (up ? -1 : 1)];
  if (!row || !neighbour) return data;
  const pair = up ? [row, neighbour] : [neighbour, row];
  return { ...data, rows: data.rows.toSpliced(up ? index - 1 : index, 2, ...pair) };
}

function updateRow(
  data: ProjectData,
  rowId: string,
  edit: (row: ScreenshotRow) => ScreenshotRow,
): ProjectData {
  const row = ProjectData.row(data, rowId);
  return row ? { ...data, rows: replaceRow(data.rows, edit(row)) } : data;
}

/** Borders go with the shapes: all are shown or none. */
function setAllShapeTypesVisibility(
  data: ProjectData,
  rowId: string,
  visible: boolean,
): ProjectData {
  return updateRow(data, rowId, (row) => ({
    ...row,
    showBorders: visible,
    hiddenShapeTypes: visible ? [] : SHAPE_TYPES,
  }));
}

function toggleShapeTypeVisibility(data: ProjectData, rowId: string, type: ShapeType): ProjectData {
  return updateRow(data, rowId, (row) => ({
    ...row,
    hiddenShapeTypes: row.hiddenShapeTypes.includes(type)
      ? row.hiddenShapeTypes.filter((hidden) => hidden !== type)
      : [...row.hiddenShapeTypes, type],
  }));
}

function toggleShowDevices(data: ProjectData, rowId: string): ProjectData {
  return toggleShapeTypeVisibility(data, rowId, "device");
}

function showsDevices(row: ScreenshotRow): boolean {
  return !row.hiddenShapeTypes.includes("device");
}

/** Locked shapes go too, hidden ones stay. */
function deleteShapesOfType(data: ProjectData, rowId: string, type: ShapeType): ProjectData {
  const row = ProjectData.row(data, rowId);
  const shapes = row ? ScreenshotRow.activeShapes(row) : [];
  const ids = new Set(shapes.filter((shape) => shape.type === type).map((shape) => shape.id));
  return deleteShapes(data, rowId, ids, { includeLocked: true });
}
