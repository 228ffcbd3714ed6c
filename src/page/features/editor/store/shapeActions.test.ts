import { ROW } from "#test/editor/openStore.ts";
import { halved, inTurn, RED, SVG, testActions } from "#test/editor/testActions.ts";

const svgSize = { width: 200, height: 100 };

testActions([
  // A shape stays at the row's edge, where it can be caught.
  [
    "Edit Shape",
    "a",
    (s) => s.updateShape(ROW, "a", (shape) => ({ ...shape, x: 9000, y: -9000 })),
    { shapes: { a: { x: 2900, y: 0 } } },
  ],
  [
    "Edit Shapes",
    "a phone",
    (s) =>
      s.updateShapes(ROW, new Set(["a", "phone"]), "Edit Shapes", (shape) => ({
        ...shape,
        x: -9000,
      })),
    { shapes: { a: { x: 0 }, phone: { x: 0 } } },
  ],
  [
    "Edit Shape",
    "a",
    (s) => s.updateShape(ROW, "phone", halved),
    { shapes: { a: { opacity: 1 }, phone: { opacity: 0.5 } } },
  ],
  [
    "Edit Shapes",
    "a title",
    (s) => s.updateShapes(ROW, new Set(["a", "title"]), "Edit Shapes", halved),
    { shapes: { a: { opacity: 0.5 }, title: { opacity: 0.5 }, phone: { opacity: 1 } } },
  ],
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
    "Reset Override",
    "a",
    inTurn(
      (s) => s.setActiveLocale("de"),
      (s) => s.clearLocaleOverrideField(ROW, "title", "text"),
    ),
    { language: "de", germanTitle: undefined },
  ],
]);
