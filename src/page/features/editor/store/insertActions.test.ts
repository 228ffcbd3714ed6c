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
  // In the middle of the screenshot that is in view.
  [
    "Add Shape",
    "",
    inTurn(
      (s) => s.setRowViewport(ROW, { visibleCenterX: () => 2600, scrollToTemplate: () => {} }),
      (s) => s.insertSvg(SVG, svgSize),
    ),
    {
      order: ["a", "b", "title", "phone", "new"],
      selected: ["new"],
      shapes: { new: { x: 2372, width: 256 } },
    },
  ],
]);
