/*
 * Runs a small nested record through making, decoding and encoding to pin how defaults, unknown
 * keys and clashing keys behave.
 */
import { expect, test } from "vitest";
import { listOf, nested, number, required, withDefault } from "./JsonFields.ts";
import { storedRecord } from "./storedRecord.ts";

const POINT = storedRecord("Point", { x: withDefault("x", number, 0) });
/**
 * The last argument of origin decides when a point is plain enough to leave out of the file.
 */
const SHAPE = storedRecord("Shape", {
  size: required("w", number),
  origin: withDefault(
    "o",
    nested(POINT),
    () => POINT.make({}),
    (point) => point.x === 0,
  ),
  corners: withDefault("c", listOf(POINT), []),
});

test("what isn't given, or only as undefined, has its default", () => {
  const made = SHAPE.make({ size: 3, corners: undefined });
  expect(made).toEqual({ size: 3, origin: { x: 0 }, corners: [] });
  // A default given as a function runs for each record, so two records don't share one origin
  // object.
  expect(SHAPE.make({ size: 3 }).origin).not.toBe(made.origin);
});

test("a record at its default is written when it carries unknown keys", () => {
  expect(SHAPE.encode(SHAPE.decode({ w: 1, o: { x: 0 } }))).toEqual({ w: 1 });
  // Here x is 0 as well, but leaving out the point would lose the key "new".
  expect(SHAPE.encode(SHAPE.decode({ w: 1, o: { new: 1 } }))).toEqual({ w: 1, o: { new: 1 } });
});

// The clash is found while the table is set up, before any record is read.
test("two fields can't have one key, where one would overwrite the other", () => {
  const fields = { width: required("w", number), weight: required("w", number) };
  expect(() => storedRecord("Parcel", fields)).toThrow('Parcel: two fields have the key "w"');
});
