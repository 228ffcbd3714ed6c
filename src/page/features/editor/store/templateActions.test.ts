import { ROW } from "#test/editor/openStore.ts";
import { testActions } from "#test/editor/testActions.ts";

testActions([
  ["Add Template", "a", (s) => s.insertTemplate(ROW), { screenshots: ["1", "2", "3", "new"] }],
  [
    "Insert Screenshot Before",
    "a",
    (s) => s.insertTemplate(ROW, { templateId: "2", after: false }),
    { screenshots: ["1", "new", "2", "3"], shapes: { phone: { x: 2100 } } },
  ],
  [
    "Insert Screenshot After",
    "a",
    (s) => s.insertTemplate(ROW, { templateId: "2", after: true }),
    { screenshots: ["1", "2", "new", "3"], shapes: { phone: { x: 1100 } } },
  ],
  [
    "Remove Template",
    "a",
    (s) => s.removeTemplate(ROW, "1"),
    { screenshots: ["2", "3"], order: ["phone"], selected: [], germanTitle: undefined },
  ],
  [
    "Duplicate Screenshot",
    "a",
    (s) => s.duplicateTemplate(ROW, "2"),
    {
      screenshots: ["1", "2", "new", "3"],
      order: ["a", "b", "title", "phone", "new"],
      shapes: { new: { x: 2100 } },
    },
  ],
  [
    "Duplicate Screenshot",
    "a",
    (s) => s.duplicateTemplate(ROW, "2", true),
    {
      screenshots: ["1", "2", "3", "new"],
      order: ["a", "b", "title", "phone", "new"],
      shapes: { new: { x: 3100 } },
    },
  ],
  [
    "Move Screenshot Left",
    "a",
    (s) => s.moveTemplate(ROW, "2", false),
    { screenshots: ["2", "1", "3"], shapes: { a: { x: 1100 }, phone: { x: 100 } } },
  ],
  [
    "Edit Template",
    "a",
    (s) => s.updateTemplate(ROW, "2", (template) => ({ ...template, overrideBackground: true })),
    {},
  ],
]);
