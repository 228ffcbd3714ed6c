import { ROW } from "#test/editor/openStore.ts";
import { inTurn, RED, SVG, testActions } from "#test/editor/testActions.ts";

const svgSize = { width: 200, height: 100 };

testActions([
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
  // What comes into a row is seen there, with the others of its kind.
  [
    "Hide Devices, Hide text shapes, Add Shape, Paste Shape",
    "phone",
    inTurn(
      (s) => s.copySelection(),
      (s) => s.toggleShowDevices(ROW),
      (s) => s.toggleShapeTypeVisibility(ROW, "text"),
      (s) => s.insertShape("device"),
      (s) => s.toggleRowCollapsed(ROW),
      (s) => s.paste(),
    ),
    {
      order: ["a", "b", "title", "phone", "new", "new"],
      selected: ["new"],
      row: { hiddenShapeTypes: ["text"], isCollapsed: false },
    },
  ],
  // A new shape comes into the screenshot that was pressed, or that of the selected shape, where it is in
  // view, else into the one in the middle.
  ...[
    { pressed: 1500, left: 1372 },
    { pressed: 500, left: 2372 },
    { pressed: 500, selected: "phone", left: 1372 },
  ].map(({ pressed, selected, left }): Parameters<typeof testActions>[0][number] => [
    "Add Shape",
    selected ?? "",
    inTurn(
      (s) =>
        s.setRowViewport(ROW, {
          visibleCenterX: () => 2600,
          shows: (x) => x > 1000,
          reveal: () => {},
          scrollToTemplate: () => {},
        }),
      (s) => s.pressCanvas(ROW, pressed),
      (s) => s.insertSvg(SVG, svgSize),
    ),
    {
      order: ["a", "b", "title", "phone", "new"],
      selected: ["new"],
      shapes: { new: { x: left, width: 256 } },
    },
  ]),
]);
