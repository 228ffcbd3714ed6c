import { ROW } from "#test/editor/openStore.ts";
import { NO_STEP, testActions } from "#test/editor/testActions.ts";

testActions([
  [NO_STEP, "a", (s) => s.selectShape(ROW, "b"), { selected: ["b"] }],
  [NO_STEP, "a", (s) => s.selectShape(ROW, "b", true), { selected: ["a", "b"] }],
  [NO_STEP, "a b", (s) => s.selectShape(ROW, "b", true), { selected: ["a"] }],
  [NO_STEP, "a", (s) => s.selectRow("end"), { selectedRow: "end", selected: [] }],
  [NO_STEP, "a", (s) => s.selectAllInRow(), { selected: ["a", "b", "title", "phone"] }],
  [NO_STEP, "a", (s) => s.stepBackSelection(), { selected: [] }],
  [NO_STEP, "", (s) => s.stepBackSelection(), { selectedRow: undefined }],
  [NO_STEP, "a", (s) => s.setPreviewing(ROW, true), { selected: [] }],
]);
