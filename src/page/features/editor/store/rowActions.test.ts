import { ROW } from "#test/editor/openStore.ts";
import { halved, inTurn, NO_STEP, RED, testActions } from "#test/editor/testActions.ts";

testActions([
  [
    "Add New Row",
    "a",
    (s) => s.addRow(),
    { rows: ["top", ROW, "end", "new"], selectedRow: "new", selected: [] },
  ],
  [
    "Add New Row Above",
    "a",
    (s) => s.addRow({ rowId: ROW, after: false }),
    { rows: ["top", "new", ROW, "end"], selectedRow: "new", selected: [] },
  ],
  [
    "Add New Row Below",
    "a",
    (s) => s.addRow({ rowId: ROW, after: true }),
    { rows: ["top", ROW, "new", "end"], selectedRow: "new", selected: [] },
  ],
  ["Delete Row", "a", (s) => s.deleteRow("top"), { rows: [ROW, "end"] }],
  [
    "Delete Row",
    "a",
    (s) => s.deleteRow(ROW),
    {
      rows: ["top", "end"],
      selectedRow: "end",
      selected: [],
      order: undefined,
      screenshots: undefined,
      germanTitle: undefined,
    },
  ],
  [
    "Delete Row",
    "",
    inTurn(
      (s) => s.selectRow("end"),
      (s) => s.deleteRow("end"),
    ),
    { rows: ["top", ROW], selectedRow: ROW },
  ],
  [
    "Duplicate Row",
    "a",
    (s) => s.duplicateRow(ROW),
    { rows: ["top", ROW, "new", "end"], selectedRow: "new", selected: [] },
  ],
  ["Move Row Up", "a", (s) => s.moveRow(ROW, true), { rows: [ROW, "top", "end"] }],
  ["Move Row Down", "a", (s) => s.moveRow(ROW, false), { rows: ["top", "end", ROW] }],
  [
    "Reset Row",
    "a",
    (s) => s.resetRow(ROW),
    {
      screenshots: ["new", "new", "new"],
      order: ["new", "new", "new"],
      selected: [],
      germanTitle: undefined,
    },
  ],
  [
    "Edit Row Label",
    "a",
    (s) => s.renameRow(ROW, " Phones "),
    { row: { label: "Phones", isLabelManuallySet: true } },
  ],
  [
    "Resize Row",
    "a",
    (s) => s.resizeRow(ROW, 500, 1000),
    {
      row: { templateWidth: 500, templateHeight: 1000 },
      shapes: { a: { x: 50, y: 250, width: 50 } },
    },
  ],
  [
    "Row",
    "a",
    (s) => s.updateRow(ROW, "Row", (row) => ({ ...row, backgroundBlur: 9 })),
    { row: { backgroundBlur: 9 } },
  ],
  [NO_STEP, "a", (s) => s.toggleRowCollapsed(ROW), { row: { isCollapsed: true }, selected: [] }],
  ["Hide Devices", "a", (s) => s.toggleShowDevices(ROW), { row: { hiddenShapeTypes: ["device"] } }],
  ["Hide Borders", "a", (s) => s.toggleShowBorders(ROW), { row: { showBorders: false } }],
  [
    "Hide text shapes",
    "a",
    (s) => s.toggleShapeTypeVisibility(ROW, "text"),
    { row: { hiddenShapeTypes: ["text"] } },
  ],
  [
    "Hide All",
    "a",
    (s) => s.setAllShapeTypesVisibility(ROW, false),
    { row: { showBorders: false }, selected: [] },
  ],
  // Hidden devices stay as they are.
  [
    "Hide Devices",
    "a phone",
    inTurn(
      (s) => s.toggleShowDevices(ROW),
      (s) => s.deleteShapesOfType(ROW, "device"),
      (s) => s.changeAllDevices(ROW, halved, undefined),
      (s) => s.centerAllDevices(ROW, "horizontally"),
      (s) => s.clearAllDeviceImages(ROW),
    ),
    {
      selected: ["a"],
      shapes: { phone: { x: 1100, opacity: 1, screenshotFileName: "p.png" } },
    },
  ],
  [
    "Delete All rectangle shapes",
    "a",
    (s) => s.deleteShapesOfType(ROW, "rectangle"),
    { order: ["title", "phone"], selected: [] },
  ],
  [
    "Change Default Device",
    "a",
    (s) => s.setDefaultDevice(ROW, "macbook"),
    { row: { defaultDeviceCategory: "macbook" } },
  ],
  [
    "Change Device Color",
    "a",
    (s) => s.setDefaultDeviceBodyColor(ROW, RED),
    { row: { defaultDeviceBodyColorData: RED } },
  ],
  [
    "Center Device",
    "a",
    (s) => s.centerAllDevices(ROW, "horizontally"),
    { shapes: { a: { x: 100 }, phone: { x: 1450, y: 500 } } },
  ],
  [
    "Change All Row Devices",
    "a",
    (s) => s.changeAllDevices(ROW, halved, "macbook"),
    {
      row: { defaultDeviceCategory: "macbook" },
      shapes: { a: { opacity: 1 }, phone: { opacity: 0.5 } },
    },
  ],
  [
    "Reset All Images",
    "a",
    (s) => s.clearAllDeviceImages(ROW),
    { shapes: { phone: { screenshotFileName: undefined } } },
  ],
]);
