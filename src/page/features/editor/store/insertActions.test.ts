import type { RowViewport } from "#page/features/editor/store/RowViewport.ts";
import { ROW } from "#test/editor/openStore.ts";
import { type ActionRow, inTurn, RED, SVG, testActions } from "#test/editor/testActions.ts";

const svgSize = { width: 200, height: 100 };
const viewport: RowViewport = {
  visibleCenterX: () => 2600,
  shows: () => true,
  reveal: () => {},
  scrollToTemplate: () => {},
};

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
  // It doesn't hide another one of its kind.
  [
    "Add Shape, Add Shape, Add Shape",
    "a",
    inTurn(
      (s) => s.insertShape("star"),
      (s) => s.insertShape("star"),
      (s) => s.insertShape("star"),
    ),
    {
      order: ["a", "b", "title", "phone", "new", "new", "new"],
      selected: ["new"],
      shapes: { new: { x: 380, y: 800 } },
    },
  ],
  // Words go onto the badge that is selected, but only onto one that can be seen.
  ...[
    { shows: true, x: 145 },
    { shows: false, x: 2075 },
  ].map(({ shows, x }): ActionRow => [
    "Edit Shape, Add Shape",
    "a",
    inTurn(
      (s) => s.setRowViewport(ROW, { ...viewport, shows: () => shows }),
      (s) => s.updateShape(ROW, "a", (shape) => ({ ...shape, y: 1200, width: 600, height: 300 })),
      (s) => s.insertShape("text"),
    ),
    {
      order: ["a", "b", "title", "phone", "new"],
      selected: ["new"],
      shapes: { new: { x } },
    },
  ]),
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
    { pressed: 1200, selected: "a phone", left: 1372 },
  ].map(({ pressed, selected, left }): ActionRow => [
    "Add Shape",
    selected ?? "",
    inTurn(
      (s) => s.setRowViewport(ROW, { ...viewport, shows: (x) => x > 1000 }),
      (s) => s.pressCanvas(ROW, pressed),
      (s) => s.insertSvg(SVG, svgSize),
    ),
    {
      order: ["a", "b", "title", "phone", "new"],
      selected: ["new"],
      shapes: { new: { x: left, width: 256 } },
    },
  ]),
  // It does so when that screenshot was moved and resized, and where a shape lies across several.
  [
    "Move Screenshot Left, Resize Row, Edit Shape, Add Shape",
    "a",
    inTurn(
      (s) => s.setRowViewport(ROW, viewport),
      (s) => s.pressCanvas(ROW, 2900),
      (s) => s.moveTemplate(ROW, "3", false),
      (s) => s.resizeRow(ROW, 700, 2800),
      (s) => s.updateShape(ROW, "a", (shape) => ({ ...shape, x: 0, width: 1340 })),
      (s) => s.insertShape("rectangle"),
    ),
    {
      screenshots: ["1", "3", "2"],
      order: ["a", "b", "title", "phone", "new"],
      selected: ["new"],
      shapes: { new: { x: 800 } },
    },
  ],
]);
