/*
 * Checks turning by the knob and landing on steps of 15 degrees.
 */
import { expect, it } from "vitest";
import { makeShape } from "#test/documents.ts";
import { RotateGeometry } from "./RotateGeometry.ts";

it("turns the shape with the pointer, from the knob above its top edge", () => {
  const shape = makeShape({ height: 100, rotation: 90 });
  // A quarter turn brings the knob from above the centre to its right, 50 + 24 away. The pointer
  // then ends straight below the centre, at 90 degrees clockwise.
  const knob = RotateGeometry.knobOffset(shape, 24);
  expect(knob.x).toBeCloseTo(74);
  expect(knob.y).toBeCloseTo(0);
  expect(RotateGeometry.delta(knob, { dx: -74, dy: 74 })).toBeCloseTo(90);
});

// 350 and 4 make 354, nearest to 360, hence 10. -7.5 lies halfway between two steps and goes away
// from zero, to -15.
it.each([
  [10, 2, 5],
  [0, -7.5, -15],
  [350, 4, 10],
])("lands a shape at %d, turned by %d, on a step by turning it %d", (base, turn, snapped) => {
  expect(RotateGeometry.snappedDelta(base, turn)).toBe(snapped);
});
