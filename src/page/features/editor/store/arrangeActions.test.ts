import { ROW } from "#test/editor/openStore.ts";
import { inTurn, testActions } from "#test/editor/testActions.ts";

const ids = (...shapes: string[]) => new Set(shapes);

testActions([
  ["Move Shape", "a", (s) => s.nudge(3, -4), { shapes: { a: { x: 103, y: 496 } } }],
  [
    "Lock",
    "a b",
    (s) => s.toggleLock(),
    { shapes: { a: { isLocked: true }, b: { isLocked: true } } },
  ],
  ["Unlock", "b", (s) => s.toggleLock(), { shapes: { b: { isLocked: undefined } } }],
  [
    "Bring to Front",
    "a",
    (s) => s.bringSelectionToFront(),
    { order: ["b", "title", "phone", "a"] },
  ],
  [
    "Send to Back",
    "phone",
    (s) => s.sendSelectionToBack(),
    { order: ["phone", "a", "b", "title"] },
  ],
  [
    "Align Shapes",
    "a title",
    (s) => s.alignSelection("right"),
    { shapes: { a: { x: 600 }, title: { x: 600 } } },
  ],
  [
    "Match Position",
    "a b",
    (s) => s.matchSelectionGeometry("b", "position"),
    { shapes: { a: { x: 300, y: 700, width: 100 } } },
  ],
  [
    "Match Size",
    "a b",
    (s) => s.matchSelectionGeometry("b", "size"),
    { shapes: { a: { x: 100, width: 200, height: 300 } } },
  ],
  [
    "Match Position & Size",
    "a b",
    (s) => s.matchSelectionGeometry("b", "both"),
    { shapes: { a: { x: 300, y: 700, width: 200, height: 300 } } },
  ],
  [
    "Center Element",
    "a",
    (s) => s.centerShapes(ROW, ids("a", "b"), "horizontally"),
    { shapes: { a: { x: 450, y: 500 }, b: { x: 300 } } },
  ],
  [
    "Center Elements",
    "a",
    (s) => s.centerShapes(ROW, ids("a", "phone"), "vertically"),
    { shapes: { a: { x: 100, y: 950 }, phone: { x: 1100, y: 950 } } },
  ],
  // A locked text can't be typed into.
  [
    "Lock",
    "title",
    inTurn(
      (s) => s.toggleLock(),
      (s) => s.beginTextEdit(ROW, "title"),
      (s) => s.updateTextDraft("Typed"),
    ),
    { shapes: { title: { text: "Hello", isLocked: true } } },
  ],
]);
