/*
 * Runs the row tools on small documents and compares the returned data, the result that names the
 * row, and the files that the edit context has collected. Most tests start from a document with
 * two labelled rows or build one of their own; the refusals use a document with a single row,
 * since that is what makes deleting it impossible. Files are judged by what the context records,
 * as staged pictures or as copies from one name to another.
 */
import { expect, test } from "vitest";
import { newId } from "#domain/core/newId.ts";
import { makeDocument, makeRow, makeShape } from "#test/documents.ts";
import { edit, makeEditContext } from "#test/mcp/editContext.ts";

/**
 * UNKNOWN is a well-formed id that no row here has, so a lookup with it fails for that reason
 * alone.
 */
const [FIRST, SECOND, UNKNOWN] = [newId(), newId(), newId()];
const document = makeDocument([
  makeRow({ id: FIRST, label: "One" }),
  makeRow({ id: SECOND, label: "Two" }),
]);
const labels = (data: typeof document) => data.rows.map(({ label }) => label);

// In the last case both ids name the second row: going above it gives One, New, Two, whereas going
// below would give One, Two, New.
test.each([
  ["at the end", {}, ["One", "Two", "New"]],
  ["above a row", { before_row_id: FIRST }, ["New", "One", "Two"]],
  ["below a row", { after_row_id: FIRST }, ["One", "New", "Two"]],
  [
    "above the one when both are named",
    { before_row_id: SECOND, after_row_id: SECOND },
    ["One", "New", "Two"],
  ],
])("a row is added %s", (_, place, expected) => {
  // The spaces around the label are there to be trimmed; the row is looked up as "New" below.
  const { data, result } = edit(document, "add_row", { ...place, size: "600x800", label: " New " });
  expect(labels(data)).toEqual(expected);
  const row = data.rows.find(({ label }) => label === "New");
  expect(row).toMatchObject({ templateWidth: 600, templateHeight: 800 });
  expect(result).toEqual({ kind: "row", id: row?.id });
});

test("a row is patched: what isn't given stays", () => {
  const shape = makeShape({ id: newId(), x: 1100, width: 200 });
  const before = makeDocument([makeRow({ id: FIRST, shapes: [shape] })]);
  // The id in lower case must still find its row, and the blur of -3 is below the range and ends
  // as 0.
  const { data } = edit(before, "update_row", {
    row_id: FIRST.toLowerCase(),
    width: 500,
    label: "Small",
    show_device: false,
    device_category: "iphone",
    device_frame_id: null,
    span_background: true,
    background_fill_mode: "tile",
    background_blur: -3,
  });
  // Width 500 is half of what the row had, so the shape is scaled with it: x from 1100 to 550,
  // width from 200 to 100. The height wasn't given and stays 2000. A fill mode alone changes the
  // image settings but leaves the style at "color".
  expect(data.rows[0]).toMatchObject({
    label: "Small",
    templateWidth: 500,
    templateHeight: 2000,
    hiddenShapeTypes: ["device"],
    defaultDeviceCategory: "iphone",
    spanBackgroundAcrossRow: true,
    excludeFromAppStoreConnect: false,
    backgroundStyle: "color",
    backgroundImageConfig: { fillMode: "tile", opacity: 1 },
    backgroundBlur: 0,
    shapes: [{ x: 550, width: 100 }],
  });
});

test("the last given kind of background shows, and its picture is to be written", () => {
  const images = new Map([["/sky.png", { width: 10, height: 10 }]]);
  const context = makeEditContext({ images });
  // Out of order by location, and expected back in the same order; one colour carries an alpha,
  // the other lacks the number sign.
  const stops = [
    { color: "#ff000080", location: 0.8 },
    { color: "00FF00", location: 0.2 },
  ];
  const { data } = edit(
    document,
    "update_row",
    {
      row_id: FIRST,
      background_color: "#112233",
      background_gradient: { stops, angle: 90 },
      background_image_path: "/sky.png",
    },
    context,
  );
  // The context holds which picture is to be stored under which generated name; the row must refer
  // to that same name.
  const [{ fileName, path }] = context.staged as [{ fileName: string; path: string }];
  expect([fileName, path]).toEqual([expect.stringMatching(/^bg-[\dA-F-]{36}\.png$/), "/sky.png"]);
  // The gradient is stored although the image is what shows, and without a type it becomes linear.
  expect(data.rows[0]).toMatchObject({
    backgroundStyle: "image",
    backgroundImageConfig: { fileName },
    gradientConfig: {
      angle: 90,
      gradientType: "linear",
      stops: [{ location: 0.8 }, { location: 0.2 }],
    },
  });
});

test("a copy of a copy is taken from the first original", () => {
  const shape = makeShape({ id: newId(), type: "image", imageFileName: "a.png" });
  const before = makeDocument([makeRow({ id: FIRST, label: "One", shapes: [shape] })]);
  const context = makeEditContext();
  const once = edit(before, "duplicate_row", { row_id: FIRST }, context);
  const copy = once.data.rows[1]!;
  // Both edits share one context. The second can trace the first copy's picture back to a.png
  // through it, so neither copy depends on a file that is itself just a planned copy.
  const twice = edit(once.data, "duplicate_row", { row_id: copy.id, label: "Third" }, context);
  expect(labels(twice.data)).toEqual(["One", "One copy", "Third"]);
  const files = twice.data.rows.slice(1).map(({ shapes }) => shapes[0]!.imageFileName);
  expect(context.copies).toEqual(files.map((to) => ({ from: "a.png", to })));
});

const only = makeDocument([makeRow({ id: FIRST })]);

// A message given as a string need only occur in the error; the pattern ties the long one to its
// beginning.
test.each([
  ["add_row", { before_row_id: "" }, "Missing required argument: before_row_id"],
  [
    "add_row",
    { size: "9000x100" },
    "Invalid argument 'size': sides can be at most 8192 pixels, got 9000x100",
  ],
  [
    "update_row",
    { row_id: UNKNOWN },
    `Row ${UNKNOWN} not found — call get_project for current ids`,
  ],
  [
    "update_row",
    { row_id: FIRST, width: 99 },
    "Invalid argument 'width/height': must be at least 100 pixels",
  ],
  [
    "update_row",
    { row_id: FIRST, background_gradient: { stops: [{ color: "#000000", location: 0 }] } },
    "Invalid argument 'background_gradient': needs at least 2 stops",
  ],
  [
    "update_row",
    { row_id: FIRST, background_image_locale: "en" },
    "Invalid argument 'background_image_locale': only meaningful with background_image_path",
  ],
  [
    "update_row",
    { row_id: FIRST, background_image_path: "/x.png" },
    /^Invalid argument 'background_image_path': could not load an image from \/x\.png\. If the app/,
  ],
  ["move_row", { row_id: FIRST }, "Missing required argument: direction"],
  ["delete_row", { row_id: FIRST }, "Cannot delete the last row of a project"],
] as const)("%s refuses %j", (tool, args, message) => {
  expect(() => edit(only, tool, args)).toThrow(message);
});
