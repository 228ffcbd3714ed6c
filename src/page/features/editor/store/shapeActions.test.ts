import { ROW } from "#test/editor/openStore.ts";
import { halved, inTurn, RED, SVG, testActions } from "#test/editor/testActions.ts";

const svgSize = { width: 200, height: 100 };
const ids = (...shapes: string[]) => new Set(shapes);

testActions([
  [
    "Edit Shape",
    "a",
    (s) => s.updateShape(ROW, "phone", halved),
    { shapes: { a: { opacity: 1 }, phone: { opacity: 0.5 } } },
  ],
  [
    "Edit Shapes",
    "a title",
    (s) => s.updateSelectedShapes(halved),
    { shapes: { a: { opacity: 0.5 }, title: { opacity: 0.5 }, phone: { opacity: 1 } } },
  ],
  ["Move Shape", "a", (s) => s.nudge(3, -4), { shapes: { a: { x: 103, y: 496 } } }],
  ["Delete Shape", "a", (s) => s.deleteShape(ROW, "phone"), { order: ["a", "b", "title"] }],
  [
    "Delete Shapes",
    "a b title",
    (s) => s.deleteSelection(),
    { order: ["b", "phone"], selected: ["b"], germanTitle: undefined },
  ],
  [
    "Clear Screenshot",
    "a",
    (s) => s.clearShapeImage(ROW, "phone"),
    { shapes: { phone: { screenshotFileName: undefined } } },
  ],
  [
    "Add Shape",
    "a",
    (s) => s.insertShape("star", { rowId: ROW, center: { x: 1500, y: 900 } }),
    {
      order: ["a", "b", "title", "phone", "new"],
      selected: ["new"],
      shapes: { new: { type: "star" } },
    },
  ],
  [
    "Add Shape",
    "a",
    (s) => s.insertSvg(SVG, svgSize, RED, { rowId: ROW, center: { x: 1500, y: 900 } }),
    {
      order: ["a", "b", "title", "phone", "new"],
      selected: ["new"],
      shapes: { new: { type: "svg", colorData: RED } },
    },
  ],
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
  ["Add Color to Palette", "a", (s) => s.addPaletteColor(RED), { palette: [RED] }],
  [
    "Add Color to Palette, Remove Color from Palette",
    "a",
    inTurn(
      (s) => s.addPaletteColor(RED),
      (s) => s.removePaletteColor(RED),
    ),
    {},
  ],
  [
    "Add Shape, Replace SVG",
    "",
    inTurn(
      (s) => s.insertSvg(SVG, svgSize),
      (s) => s.replaceSvg(ROW, s.selectedShapes()[0]!.id, "<svg/>", svgSize, RED),
    ),
    {
      order: ["a", "b", "title", "phone", "new"],
      selected: ["new"],
      shapes: { new: { svgContent: "<svg/>", colorData: RED } },
    },
  ],
  [
    "Reset Override",
    "a",
    inTurn(
      (s) => s.setActiveLocale("de"),
      (s) => s.resetLocaleOverrides(ROW, new Set(["title"])),
    ),
    { language: "de", germanTitle: undefined },
  ],
  [
    "Edit Shape",
    "a",
    inTurn(
      (s) => s.beginResize(ROW, "a", "right"),
      (s) => s.updateResize({ dx: 7, dy: 50 }, false, 0),
      (s) => s.endGesture(),
    ),
    { shapes: { a: { x: 100, width: 107, height: 100 } } },
  ],
  [
    "Edit Shape",
    "a",
    inTurn(
      (s) => s.beginRotate(ROW, "a"),
      (s) => s.updateRotate(-40, true),
      (s) => s.endGesture(),
    ),
    { shapes: { a: { rotation: 315 } } },
  ],
]);
