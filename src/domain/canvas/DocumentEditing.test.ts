/*
 * Pins down when an edit returns the same document object and when it returns a new one. The edits
 * are sorted into three tables: those that are refused, those that rebuild the document around a
 * callback or value that changes nothing, and those that make a real change. All three tables are
 * run against a row that doesn't exist, where each edit must return its input. Every case starts
 * from the one shared `data`, so the edits must not mutate it.
 */
import { expect, it } from "vitest";
import { makeDocument, makeLocaleState, makeRow, makeShape } from "#test/documents.ts";
import { deepEqual } from "../core/deepEqual.ts";
import type { ProjectData } from "../document/ProjectData.ts";
import { DocumentEditing as Doc } from "./DocumentEditing.ts";
import { NEW_ROW_DEFAULTS } from "./NewRowDefaults.ts";
import { RowEditing as Row } from "./RowEditing.ts";

const shape = makeShape({ id: "a", type: "text", text: "Hello" });
/**
 * The cases depend on the defaults of `makeRow`: the id "row", a size of 1000 by 2000, and few
 * enough templates that index 3 is past the end.
 */
const data = makeDocument([makeRow({ shapes: [shape] })], makeLocaleState(["en", "de"]));
const ids = new Set(["a"]);
/**
 * An id that no shape has, for edits that take a set but find nothing to work on.
 */
const gone = new Set(["gone"]);
const size = { width: 10, height: 10 };
/**
 * Hands back its argument by reference, so a new document can only come from the edit rebuilding
 * it and not from the callback.
 */
const same = <T>(value: T): T => value;
const plan = Doc.planDuplicates([shape]);

/**
 * The row id is left open so that the same edit can be run on the existing row and on a missing
 * one.
 */
type Edit = (row: string) => ProjectData;

/** Callers tell by the very same document that an edit was refused. */
const refused: Record<string, Edit> = {
  "deleteShapes of none": (row) => Doc.deleteShapes(data, row, gone),
  "updateShape of a missing shape": (row) => Doc.updateShape(data, row, "gone", same),
  "moveShapes by nothing": (row) => Doc.moveShapes(data, row, ids, 0, 0),
  "moveShapes of none": (row) => Doc.moveShapes(data, row, gone, 1, 0),
  "reorderShapes of none": (row) => Doc.reorderShapes(data, row, gone, false),
  "setLocked as it is": (row) => Doc.setLocked(data, row, ids, false),
  "replaceSvg of a missing shape": (row) => Doc.replaceSvg(data, row, "gone", "", size),
  "resetLocaleOverrides in the base language": (row) => Doc.resetLocaleOverrides(data, row, ids),
  "pointShape of a missing shape": (row) => Doc.pointShape(data, row, "gone", "a.png", size),
  "setFillImage of a missing shape": (row) => Doc.setFillImage(data, row, "gone", "a.png"),
  "clearShapeImage without a picture": (row) => Doc.clearShapeImage(data, row, "a"),
  "stageImport of nothing": (row) => Doc.stageImport(data, row, []).data,
  "insertDuplicates of none": (row) =>
    Doc.insertDuplicates(data, row, { entries: [], copies: [] }, same),
  "insertTemplate past the end": (row) => Doc.insertTemplate(data, row, 4),
  "removeTemplate past the end": (row) => Doc.removeTemplate(data, row, 3),
  "moveTemplate to its place": (row) => Doc.moveTemplate(data, row, 1, 1),
  "moveTemplate past the end": (row) => Doc.moveTemplate(data, row, 1, 3),
  "updateTemplate of a missing one": (row) => Doc.updateTemplate(data, row, "gone", same),
  "editBackgroundImage of a missing one": (row) => Doc.editBackgroundImage(data, row, "gone", same),
  "deleteRow of the only one": (row) => Row.deleteRow(data, row),
  "resize to its size": (row) => Row.resize(data, row, 1000, 2000),
  "setDefaultDevice as it is": (row) => Row.setDefaultDevice(data, row),
  "deleteShapesOfType without any": (row) => Row.deleteShapesOfType(data, row, "star"),
  "centerAllDevices without any": (row) => Row.centerAllDevices(data, row, "both"),
  "clearAllDeviceImages without any": (row) => Row.clearAllDeviceImages(data, row),
};

/** These apply the caller's change without a look at what it changes. */
const applied: Record<string, Edit> = {
  // The same method is refused above when the shape is missing. Here the shape exists, so the
  // callback runs and its result is stored without a comparison.
  updateShape: (row) => Doc.updateShape(data, row, "a", same),
  "updateShapes, even of none": (row) => Doc.updateShapes(data, row, gone, same),
  updateTemplate: (row) => Doc.updateTemplate(data, row, data.rows[0]!.templates[0]!.id, same),
  editBackgroundImage: (row) => Doc.editBackgroundImage(data, row, undefined, same),
  updateRow: (row) => Row.updateRow(data, row, same),
  changeAllDevices: (row) => Row.changeAllDevices(data, row, same),
  // The shapes are visible already, so setting this to true leaves the content equal.
  setAllShapeTypesVisibility: (row) => Row.setAllShapeTypesVisibility(data, row, true),
};

/**
 * These only serve the missing-row test. On an existing row they would be neither identical nor
 * equal to the input, so they fit neither of the other tables.
 */
const changing: Record<string, Edit> = {
  addShape: (row) => Doc.addShape(data, row, shape),
  // Returns the document along with other results, so only `data` is compared.
  addImageShape: (row) => Doc.addImageShape(data, row, { x: 0, y: 0 }, size).data,
  stageImport: (row) => Doc.stageImport(data, row, [size]).data,
  insertDuplicates: (row) => Doc.insertDuplicates(data, row, plan, same),
  resetRow: (row) => Row.resetRow(data, row, NEW_ROW_DEFAULTS),
  setLabel: (row) => Row.setLabel(data, row, "New"),
  toggleShowDevices: (row) => Row.toggleShowDevices(data, row),
};

it.each(Object.entries(refused))("%s gives back the very same document", (_, edit) => {
  // `toBe` compares identity; an equal copy would fail, and callers would take it for a change.
  expect(edit("row")).toBe(data);
});

it.each(Object.entries(applied))("%s gives a new document of the same content", (_, edit) => {
  expect(edit("row")).not.toBe(data);
  // Identity alone would also pass for an edit that altered something, so the content is compared
  // as well.
  expect(deepEqual(edit("row"), data)).toBe(true);
});

// The tables are merged by name, so a name used in two of them would silently drop a case; the
// longer names keep the refused variants apart.
it.each(Object.entries({ ...refused, ...applied, ...changing }))(
  "%s gives back the very same document for a missing row",
  (_, edit) => {
    expect(edit("gone")).toBe(data);
  },
);
