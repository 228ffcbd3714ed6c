import { expect, test } from "vitest";
import { drawingSurface } from "../drawingSurface.ts";
import { drawFinely } from "./drawFinely.ts";

test("a drawing that is made in several bands shows no seams", () => {
  const [width, height] = [900, 2500];
  const context = drawingSurface(width, height, { willReadFrequently: true });
  context.scale(2, 2);
  let bands = 0;
  drawFinely(context, { x: 10, y: 10, width: 400, height: 1200 }, (target) => {
    bands += 1;
    target.fillStyle = "#0008";
    target.fillRect(10, 10, 400, 1200);
  });
  expect(bands).toBeGreaterThan(1);
  const inside = context.getImageData(20, 20, 800, 2400).data;
  expect(new Set(new Uint32Array(inside.buffer)).size).toBe(1);
  const outside = context.getImageData(0, 0, width, 20).data;
  expect(new Set(outside)).toEqual(new Set([0]));
});
