import { expect, test } from "vitest";
import { newId } from "#domain/core/newId.ts";
import { ScreenshotTemplate } from "#domain/document/rows/ScreenshotTemplate.ts";
import { makeDocument, makeRow, makeShape } from "#test/documents.ts";
import { edit, makeEditContext } from "#test/mcp/editContext.ts";

const ROW = newId();
const templates = [0, 1, 2].map((index) => ScreenshotTemplate.make(index));
const [A, B, C] = templates.map(({ id }) => id) as [string, string, string];
const shape = makeShape({ id: newId(), x: 1400 });
const document = makeDocument([makeRow({ id: ROW, templates, shapes: [shape] })]);

const order = (data: typeof document) =>
  data.rows[0]!.templates.map(({ id }) => ({ [A]: "A", [B]: "B", [C]: "C" })[id] ?? "new");

test.each([
  ["add_template", {}, ["A", "B", "C", "new"], 1400],
  ["add_template", { before_template_id: "" }, ["A", "B", "C", "new"], 1400],
  ["add_template", { after_template_id: A }, ["A", "new", "B", "C"], 2400],
  ["remove_template", { template_id: A }, ["B", "C"], 400],
  ["move_template", { template_id: B, to_index: 0 }, ["B", "A", "C"], 400],
  ["duplicate_template", { template_id: A }, ["A", "new", "B", "C"], 2400],
] as const)("%s %j", (tool, args, expected, x) => {
  const { data, result } = edit(document, tool, { row_id: ROW, ...args });
  expect(order(data)).toEqual(expected);
  expect(data.rows[0]!.shapes[0]!.x).toBe(x);
  expect(result).toEqual({ kind: "row", id: ROW });
});

test.each([
  [{ background_blur: 4 }, true],
  [{ background_color: "#000000", override_background: false }, false],
  [{}, false],
])("a screenshot given %j has its own background: %s", (args, expected) => {
  const { data } = edit(document, "update_template", { row_id: ROW, template_id: B, ...args });
  expect(data.rows[0]!.templates.map(({ overrideBackground }) => overrideBackground)).toEqual([
    false,
    expected,
    false,
  ]);
});

test("a copied screenshot brings copies of its background picture and its shapes' pictures", () => {
  const picture = makeShape({ id: newId(), type: "image", imageFileName: "a.png" });
  const [first, ...others] = templates;
  const backgroundImageConfig = { ...first!.backgroundImageConfig, fileName: "sky.png" };
  const row = makeRow({
    id: ROW,
    templates: [{ ...first!, backgroundImageConfig }, ...others],
    shapes: [picture],
  });
  const context = makeEditContext();
  const args = { row_id: ROW, template_id: A };
  const { data } = edit(makeDocument([row]), "duplicate_template", args, context);
  const copy = data.rows[0]!.templates[1]!;
  const shapeCopy = data.rows[0]!.shapes[1]!;
  expect(shapeCopy.x).toBe(1000);
  expect(context.copies).toEqual([
    { from: "sky.png", to: copy.backgroundImageConfig.fileName },
    { from: "a.png", to: shapeCopy.imageFileName },
  ]);
});

test.each([
  [
    "move_template",
    { template_id: A, to_index: 3 },
    "Invalid argument 'to_index': row has 3 columns",
  ],
  ["remove_template", { template_id: ROW }, `Template ${ROW} not found`],
] as const)("%s refuses %j", (tool, args, message) => {
  expect(() => edit(document, tool, { row_id: ROW, ...args })).toThrow(message);
});

test("a row keeps its last screenshot", () => {
  const single = makeDocument([makeRow({ id: ROW, templates: [templates[0]!] })]);
  expect(() => edit(single, "remove_template", { row_id: ROW, template_id: A })).toThrow(
    "Cannot remove the last template column of a row",
  );
});
