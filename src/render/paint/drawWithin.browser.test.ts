/*
 * Cuts a square to a circle by both routes of `drawWithin`, the clip and the layer, and judges the
 * result by its opacities alone.
 */
import { expect, test } from "vitest";
import { drawingSurface } from "../drawingSurface.ts";
import { drawWithin } from "./drawWithin.ts";

test.each([
  ["the page", () => document.createElement("canvas").getContext("2d")!],
  ["a file", () => drawingSurface(300, 150, { willReadFrequently: true })],
])("a picture cut to a circle has soft edges on a canvas of %s", (_, openContext) => {
  const context = openContext();
  const circle = new Path2D();
  circle.arc(50, 50, 40, 0, 2 * Math.PI);
  drawWithin(context, circle, { x: 10, y: 10, width: 80, height: 80 }, (target) => {
    target.fillRect(0, 0, 100, 100);
  });
  const opacities = context.getImageData(0, 0, 100, 100).data.filter((_part, at) => at % 4 === 3);
  const painted = opacities.reduce((sum, opacity) => sum + opacity, 0) / 255;
  // The opacities add up to the circle's area, about 5027 pixels, and a precision of -2 allows a
  // difference below 50.
  expect(painted).toBeCloseTo(Math.PI * 40 ** 2, -2);
  // A jagged edge would give just two values, 0 and 255.
  expect(new Set(opacities).size).toBeGreaterThan(30);
});
