/*
 * Runs `arrange_shapes` and `set_all_devices` through the `edit` helper and compares the shapes
 * that come back. The arranging tests share a document whose first row holds A, B and C at x 100,
 * 150 and 500, while OTHER sits in a second row. The device test builds rows of its own.
 */
import { expect, test } from "vitest";
import { newId } from "#domain/core/newId.ts";
import type { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import { makeDocument, makeRow, makeShape } from "#test/documents.ts";
import { edit } from "#test/mcp/editContext.ts";

const [ROW, A, B, C, OTHER] = [newId(), newId(), newId(), newId(), newId()];
/**
 * `fields` reaches B and C but not A, so `locked` leaves one movable shape.
 */
const shapes = (fields: Partial<CanvasShapeModel> = {}) => [
  makeShape({ id: A, x: 100 }),
  makeShape({ id: B, x: 150, ...fields }),
  makeShape({ id: C, x: 500, ...fields }),
];
const documentOf = (fields?: Partial<CanvasShapeModel>) =>
  makeDocument([
    makeRow({ id: ROW, shapes: shapes(fields) }),
    makeRow({ id: newId(), shapes: [makeShape({ id: OTHER })] }),
  ]);
const locked = { isLocked: true };

test.each([
  ["align_left", {}, [100, 100, 100]],
  ["distribute_horizontally", {}, [100, 300, 500]],
  ["center_in_column", locked, [450, 150, 500]],
])("%s of shapes with %j", (action, fields, expected) => {
  // A is named twice, once in lower case, and must still be treated as one shape. In the locked
  // case it moves alone, while B and C keep 150 and 500.
  const args = { shape_ids: [A.toLowerCase(), B, C, A], action };
  const { data } = edit(documentOf(fields), "arrange_shapes", args);
  expect(data.rows[0]!.shapes.map(({ x }) => x)).toEqual(expected);
});

// An id found in no row reads as a missing argument; A finds its row, and OTHER then fails in it;
// two locked shapes of three leave one, below the two that aligning needs.
test.each([
  [[newId()], {}, "Missing required argument: shape_ids"],
  [[A, OTHER], {}, "'shape_ids': every shape must exist and be in the same row"],
  [[A, B, C], locked, "'shape_ids': align_left needs at least 2 unlocked shapes"],
])("aligning %j is refused", (shape_ids, fields, message) => {
  expect(() =>
    edit(documentOf(fields), "arrange_shapes", { shape_ids, action: "align_left" }),
  ).toThrow(message);
});

test("unlocked devices change: of a row, or of the whole project", () => {
  const device = { type: "device", deviceCategory: "iphone" } as const;
  const rows = [ROW, newId()].map((id) =>
    makeRow({ id, shapes: [makeShape(device), makeShape({ ...device, isLocked: true })] }),
  );
  const change = (args: object) =>
    edit(makeDocument(rows), "set_all_devices", { device_category: "android", ...args });
  const categories = ({ data }: ReturnType<typeof change>) =>
    data.rows.map((row) => row.shapes.map(({ deviceCategory }) => deviceCategory));

  const whole = change({});
  expect(whole.result).toEqual({ kind: "project" });
  expect(categories(whole)).toEqual([
    ["android", "iphone"],
    ["android", "iphone"],
  ]);
  // The second row keeps both its devices, the unlocked one too.
  const one = change({ row_id: ROW });
  expect(one.result).toEqual({ kind: "row", id: ROW });
  expect(categories(one)[1]).toEqual(["iphone", "iphone"]);
  // The null is spread over the default "android" and counts as no category.
  expect(() => change({ device_category: null })).toThrow(
    "Missing required argument: device_frame_id or device_category",
  );
  expect(() => edit(documentOf(), "set_all_devices", { device_category: "android" })).toThrow(
    "No unlocked device frames to change",
  );
});
