/*
 * Compares drawing through drawAlike with drawing directly, pixel by pixel, and counts how often
 * the drawing itself runs. One helper sets the background and transform for both, so only the
 * route differs. Pictures outlive a test in the module's map, so the two tests use different
 * looks.
 */
import { expect, test, vi } from "vitest";
import { surface } from "#test/drawing/pixels.ts";
import type { DrawingContext } from "../DrawingContext.ts";
import { drawingSurface } from "../drawingSurface.ts";
import { drawAlike } from "./drawAlike.ts";

const BOX = { x: -2, y: 1, width: 30, height: 20 };

function paint(target: DrawingContext): void {
  target.fillStyle = "rgba(200, 40, 90, 0.8)";
  target.beginPath();
  target.ellipse(13, 11, 15, 10, 0, 0, 2 * Math.PI);
  target.fill();
}

/** Draws at a place in pixels, turned a little, over white. */
function drawnAt(
  context: DrawingContext,
  [x, y]: readonly [number, number],
  draw: (target: DrawingContext) => void,
): Uint8ClampedArray {
  context.fillStyle = "#fff";
  context.fillRect(0, 0, 100, 80);
  context.setTransform(1.5, 0.2, -0.2, 1.5, x, y);
  draw(context);
  return context.getImageData(0, 0, 100, 80).data;
}

test("a picture shows what is drawn, whole pixels apart and where an edge cuts it", () => {
  const draw = vi.fn(paint);
  // Browsers shift a curve a little where the side of the surface cuts it, but not a picture of it.
  const places = [
    [[12.3, 8.75], 2],
    [[30.3, 20.75], 2],
    [[-9.7, -7.25], 60],
    [[80.3, 60.75], 60],
  ] as const;
  // The four places share one key, as their fractions agree: 12.3 and -9.7 both lie 19 steps of
  // 1/64 past a whole pixel, 8.75 and -7.25 both 48. The last two therefore reuse the picture.
  for (const [place, mostDifference] of places) {
    const shown = drawnAt(surface(100, 80), place, (target) =>
      drawAlike(target, ["ellipse"], BOX, draw),
    );
    const expected = drawnAt(surface(100, 80), place, paint);
    const differences = expected.map((value, index) => Math.abs(value - shown[index]!));
    expect(Math.max(...differences)).toBeLessThanOrEqual(mostDifference);
  }
  // Once for itself, then for the picture.
  expect(draw).toHaveBeenCalledTimes(2);
});

test.each([
  ["in another look", ["blue"], [10, 10], surface],
  ["between other pixels", ["red"], [10.5, 10], surface],
  ["for a file", ["red"], [10, 10], drawingSurface],
] as const)("%s it is drawn anew", (_, look, place, makeSurface) => {
  // Two drawings leave a finished picture, so a third with the same key would call nothing. At
  // 10.5 the place is 32 steps past the pixel, which makes another key.
  const known = (target: DrawingContext) => drawAlike(target, ["red"], BOX, paint);
  drawnAt(surface(100, 80), [10, 10], known);
  drawnAt(surface(100, 80), [10, 10], known);
  const draw = vi.fn(paint);
  drawnAt(makeSurface(100, 80), place, (target) => drawAlike(target, look, BOX, draw));
  expect(draw).toHaveBeenCalledOnce();
});
