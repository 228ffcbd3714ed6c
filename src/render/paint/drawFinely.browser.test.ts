/*
 * Paints two translucent areas through `drawFinely`, on a drawing too large for one fine surface,
 * and counts the distinct colours that arrive.
 */
import { expect, test } from "vitest";
import { drawingSurface } from "../drawingSurface.ts";
import { drawFinely } from "./drawFinely.ts";

test("a drawing that is made in several bands is one, and shows no seams", () => {
  const [width, height] = [900, 2500];
  const context = drawingSurface(width, height, { willReadFrequently: true });
  context.scale(2, 2);
  let bands = 0;
  drawFinely(context, { x: 10, y: 10, width: 400, height: 1200 }, (target) => {
    bands += 1;
    target.fillStyle = "#0008";
    target.fillRect(10, 10, 400, 1100);
    target.fillStyle = "#f008";
    target.fillRect(10, 1110, 400, 100);
  });
  expect(bands).toBeGreaterThan(1);
  // Each pixel is read as one number. Translucent bands that overlapped or left a gap would add
  // another colour.
  const coloursOf = (top: number, rows: number) =>
    new Set(new Uint32Array(context.getImageData(20, top, 800, rows).data.buffer)).size;
  expect([coloursOf(20, 2200), coloursOf(2220, 200), coloursOf(20, 2400)]).toEqual([1, 1, 2]);
  const outside = context.getImageData(0, 0, width, 20).data;
  expect(new Set(outside)).toEqual(new Set([0]));
});
