/*
 * Pins equality by content, above all where a field is absent, undefined or null, and where keys
 * are unknown.
 */
import { expect, test } from "vitest";
import { deepEqual, isUnset } from "./deepEqual.ts";
import { UNKNOWN_KEYS } from "./json.ts";
import { StringMap } from "./StringMap.ts";

// The "toString" rows run both ways because a plain object inherits that name: a lookup that
// ignored ownership would compare against the inherited function.
test.each([
  [0, -0, true],
  [NaN, NaN, false],
  [null, {}, false],
  [[], {}, false],
  ["1", 1, false],
  [[1, [2]], [1, [2]], true],
  [[1, 2], [2, 1], false],
  [[1], [1, undefined], false],
  [{ a: 1, b: undefined }, { a: 1 }, true],
  [{ a: 1 }, { a: 1, b: undefined }, true],
  [{ a: 1 }, { a: 1, b: null }, false],
  [{ a: { b: 1 } }, { a: { b: 2 } }, false],
  [{ a: 1, [UNKNOWN_KEYS]: { z: 1 } }, { a: 1 }, true],
  [StringMap.from([["toString", 1]]), {}, false],
  [{}, StringMap.from([["toString", 1]]), false],
])("%o and %o: %s", (a, b, equal) => {
  expect(deepEqual(a, b)).toBe(equal);
});

// Being unset depends on undefined alone, so a field holding false is set.
test("a record without a set field is unset, whatever unknown keys it carries", () => {
  expect(isUnset({ a: undefined, [UNKNOWN_KEYS]: { z: 1 } })).toBe(true);
  expect(isUnset({ a: false })).toBe(false);
});
