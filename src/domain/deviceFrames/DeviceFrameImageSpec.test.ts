/*
 * Checks with worked numbers how the screen of a frame picture is scaled, turned, classified and
 * given its corner radii.
 */
import { expect, test } from "vitest";
import { DeviceFrameImageSpec } from "./DeviceFrameImageSpec.ts";
import { RectangleCornerRadii } from "./RectangleCornerRadii.ts";

const { make } = DeviceFrameImageSpec;

test("the screen keeps its share of a frame drawn at any size", () => {
  // The left margin is 250 / 1000 of the width, so x is 25 of 100, and 1 - 0.25 - 0.25 leaves a
  // width of 50.
  const spec = make(1000, 2000, 250, 500, 250, 500, 0);
  expect(DeviceFrameImageSpec.screenRect(spec, { width: 100, height: 400 })).toEqual({
    x: 25,
    y: 100,
    width: 50,
    height: 200,
  });
});

test.each([
  [90, make(200, 100, 4, 1, 2, 3, RectangleCornerRadii.make(6, 7, 8, 5))],
  [270, make(200, 100, 2, 3, 4, 1, RectangleCornerRadii.make(8, 5, 6, 7))],
])("the screen turns with a picture turned by %d degrees", (degrees, turned) => {
  // All margins and radii differ, so a mix-up shows: one quarter turn moves the old bottom margin
  // 4 to the left.
  const spec = make(100, 200, 1, 2, 3, 4, RectangleCornerRadii.make(5, 6, 7, 8));
  expect(DeviceFrameImageSpec.landscape(spec, degrees)).toEqual(turned);
});

test("an upright screen can lie in a landscape frame", () => {
  // The frame is wide, but its screen is 3056 - 1570 - 88 = 1398 by 2194 - 80 - 80 = 2034.
  expect(DeviceFrameImageSpec.isScreenLandscape(make(3056, 2194, 1570, 80, 88, 80, 14))).toBe(
    false,
  );
  expect(DeviceFrameImageSpec.isScreenLandscape(make(3220, 2100, 330, 218, 330, 218, 0))).toBe(
    true,
  );
});

test("round corners grow with the screen's bleed, square ones stay square", () => {
  // The scale is 276 / 2760 = 0.1, so 165 becomes 16.5 + 0.5 = 17, while a radius of 0 gets no
  // bleed.
  const spec = make(1350, 2760, 72, 69, 72, 69, RectangleCornerRadii.top(165));
  expect(DeviceFrameImageSpec.clipCornerRadii(spec, 276, 0.5)).toEqual(
    RectangleCornerRadii.top(17),
  );
});
