/*
 * Draws boxes through `drawAsLayer` and reads back the pixels that reach the target. The layers at
 * rest are kept between calls, so the tests share them, and a result must not depend on what an
 * earlier drawing left.
 */
import { expect, test } from "vitest";
import { inkBounds, pixelAt, surface } from "#test/drawing/pixels.ts";
import type { DrawingContext } from "#render/DrawingContext.ts";
import { drawAsLayer } from "./drawAsLayer.ts";

const BOX = { x: 0, y: 0, width: 20, height: 20 };

function fill(context: DrawingContext, color: string) {
  context.fillStyle = color;
  context.fillRect(0, 0, 20, 20);
}

test("opacity and transform act once on all that the layer holds", () => {
  const context = surface(100, 100);
  context.globalAlpha = 0.5;
  context.translate(30, 10);
  context.scale(2, 2);
  drawAsLayer(context, BOX, (layer) => {
    fill(layer, "#f00");
    fill(layer, "#00f");
  });
  expect(inkBounds(context)).toEqual({ left: 30, top: 10, right: 70, bottom: 50 });
  // The joined pixels are blue at half opacity. If the opacity acted on each fill, red would show
  // through and alpha would near 0.75.
  const [red, , blue, alpha = 0] = pixelAt(context, 50, 30);
  expect([red, blue]).toEqual([0, 255]);
  expect(alpha / 255).toBeCloseTo(0.5, 1);
});

test("a layer inside a layer has a surface of its own", () => {
  const context = surface(40, 20);
  drawAsLayer(context, { ...BOX, width: 40 }, (outer) => {
    fill(outer, "#f00");
    outer.translate(20, 0);
    drawAsLayer(outer, BOX, (inner) => {
      fill(inner, "#000");
      // This clears all that the new paint doesn't cover; on a surface shared with `outer`, the
      // red on the left would go too.
      inner.globalCompositeOperation = "source-in";
      fill(inner, "#00f");
    });
  });
  expect(pixelAt(context, 10, 10)).toEqual([255, 0, 0, 255]);
  expect(pixelAt(context, 30, 10)).toEqual([0, 0, 255, 255]);
});

test("what lies outside the surface still casts its shadow into it", () => {
  const context = surface(40, 20);
  context.shadowColor = "#000";
  context.shadowOffsetX = 30;
  // The box lands at -25 to -5, wholly off the surface, and the offset moves its shadow to 5 to
  // 25.
  context.translate(-25, 0);
  drawAsLayer(context, BOX, (layer) => fill(layer, "#f00"));
  expect(inkBounds(context)).toEqual({ left: 5, top: 0, right: 25, bottom: 20 });
});

test("a failed drawing leaves nothing behind for the next one", () => {
  const context = surface(20, 20);
  expect(() =>
    drawAsLayer(context, BOX, (layer) => {
      // Were this layer used again, the next box would begin at 10 instead of 0.
      layer.translate(10, 10);
      fill(layer, "#f00");
      throw new Error("lost");
    }),
  ).toThrow("lost");
  drawAsLayer(context, BOX, (layer) => layer.fillRect(0, 0, 5, 5));
  expect(inkBounds(context)).toEqual({ left: 0, top: 0, right: 5, bottom: 5 });
});

test("a small layer doesn't get the surface of a far larger one, all of which it would cost", () => {
  const sizes: number[] = [];
  const draw = (size: number) =>
    drawAsLayer(surface(size, size), { ...BOX, width: size, height: size }, ({ canvas }) =>
      sizes.push(canvas.width),
    );
  // The order matters, as each drawing finds the surface that the one before put back. 810,000
  // pixels are within four times 500 × 500, but far above four times 30 × 30, so only the last is
  // resized.
  [900, 500, 30].forEach(draw);
  expect(sizes).toEqual([900, 900, 30]);
});
