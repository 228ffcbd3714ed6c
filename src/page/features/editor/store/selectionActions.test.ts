import { expect, test } from "vitest";
import { ROW } from "#test/editor/openStore.ts";
import { inTurn, NO_STEP, openRows, testActions } from "#test/editor/testActions.ts";

testActions([
  [NO_STEP, "a", (s) => s.selectShape(ROW, "b"), { selected: ["b"] }],
  [NO_STEP, "a", (s) => s.selectShape(ROW, "b", true), { selected: ["a", "b"] }],
  [NO_STEP, "a b", (s) => s.selectShape(ROW, "b", true), { selected: ["a"] }],
  [NO_STEP, "a", (s) => s.selectRow("end"), { selectedRow: "end", selected: [] }],
  [NO_STEP, "a", (s) => s.selectAllInRow(), { selected: ["a", "b", "title", "phone"] }],
  [NO_STEP, "a", (s) => s.stepBackSelection(), { selected: [] }],
  [NO_STEP, "", (s) => s.stepBackSelection(), { selectedRow: undefined }],
  [NO_STEP, "a", (s) => s.setPreviewing(ROW, true), { selected: [] }],
  // A row shown as plain pictures takes nothing.
  [
    NO_STEP,
    "a",
    inTurn(
      (s) => s.copySelection(),
      (s) => s.setPreviewing(ROW, true),
      (s) => s.paste(),
      (s) => s.insertShape("star"),
      (s) => s.selectAllInRow(),
    ),
    { selected: [] },
  ],
  // So does a collapsed one.
  [
    NO_STEP,
    "a",
    inTurn(
      (s) => s.toggleRowCollapsed(ROW),
      (s) => s.selectAllInRow(),
      (s) => s.selectShape(ROW, "a"),
      (s) => s.nudge(1, 0),
      (s) => s.deleteSelection(),
    ),
    { selected: [] },
  ],
  [
    "Hide Devices",
    "phone",
    inTurn(
      (s) => s.toggleShowDevices(ROW),
      (s) => s.deleteSelection(),
      (s) => s.selectShape(ROW, "phone"),
      (s) => s.selectAllInRow(),
    ),
    { selected: ["a", "b", "title"] },
  ],
]);

test("the view scrolls to the screenshot of the first selected shape, or to the row's first", () => {
  const { store } = openRows();
  const { setRowViewport, selectShapes, focusOnSelection, focusRow, setActiveLocale, nudge } =
    store.getState();
  const shown: number[] = [];
  setRowViewport(ROW, {
    visibleCenterX: () => 0,
    shows: () => false,
    reveal: () => {},
    scrollToTemplate: (index) => shown.push(index),
  });
  selectShapes(ROW, new Set(["phone"]));
  focusOnSelection();
  focusRow(ROW);
  setActiveLocale("de");
  nudge(1000, 0);
  focusOnSelection();
  expect(shown).toEqual([1, 0, 2]);
});

test("a row that was in preview shows its shapes again when it comes back", () => {
  const { store } = openRows();
  const { addRow, setPreviewing, undo, redo } = store.getState();
  addRow();
  const { rowId } = store.getState().selection;
  setPreviewing(rowId!, true);
  undo();
  redo();
  expect(store.getState().previewingRows).toEqual(new Set());
});

test("the pointer is where it went last, whichever row tells first", () => {
  const { hoverCanvas, pointerPlace } = openRows().store.getState();
  const at = (x: number) => () => ({ x, y: 0 });
  hoverCanvas("a", at(1));
  hoverCanvas("b", at(2));
  hoverCanvas("a", undefined);
  expect(pointerPlace()).toEqual({ rowId: "b", point: { x: 2, y: 0 } });
  hoverCanvas("b", undefined);
  expect(pointerPlace()).toBeUndefined();
});
