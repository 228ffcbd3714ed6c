/*
 * Pins rounding and clamping at their edges.
 */
import { expect, test } from "vitest";
import { clamp, roundedHalfAway } from "./numbers.ts";

// Adding 0.5 to 0.49999999999999994 gives 1 in doubles, so rounding by that sum would fail.
test.each([
  [2.5, 3],
  [-2.5, -3],
  [2.4, 2],
  [0.49999999999999994, 0],
])("%d rounds to %d, halves going away from zero", (value, rounded) => {
  expect(roundedHalfAway(value)).toBe(rounded);
});

test("the upper bound wins where bounds cross", () => {
  expect([clamp(7, 0, 5), clamp(-1, 0, 5), clamp(7, 5, 0), clamp(NaN, 0, 5)]).toEqual([
    5,
    0,
    0,
    NaN,
  ]);
});
