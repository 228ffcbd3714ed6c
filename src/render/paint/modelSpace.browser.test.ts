import { expect, test } from "vitest";
import { surface } from "#test/drawing/pixels.ts";
import { modelViewport, setShadow, transformScale } from "./modelSpace.ts";

const DEGREE = Math.PI / 180;

test("the scale of a transform doesn't depend on its rotation", () => {
  const context = surface(10, 10);
  context.rotate(30 * DEGREE);
  context.scale(2, 2);
  expect(transformScale(context)).toBeCloseTo(2, 9);
  context.scale(0, 1);
  expect(transformScale(context)).toBe(1);
});

test("a shadow is converted to pixels along the current axes", () => {
  const context = surface(10, 10);
  context.translate(50, 7);
  context.rotate(90 * DEGREE);
  context.scale(3, 3);
  setShadow(context, "#000", 4, 0, 10);
  expect(context.shadowBlur).toBeCloseTo(24, 4);
  expect(context.shadowOffsetX).toBeCloseTo(-30, 4);
  expect(context.shadowOffsetY).toBeCloseTo(0, 4);
});

test("the viewport is what the surface shows, unless paint is spread", () => {
  const context = surface(400, 300);
  context.setTransform(2, 0, 0, 2, -100, 0);
  expect(modelViewport(context)).toEqual({ left: 50, top: 0, right: 250, bottom: 150 });
  context.save();
  context.filter = "blur(3px)";
  expect(modelViewport(context)).toBeUndefined();
  context.restore();
  context.scale(0, 0);
  expect(modelViewport(context)).toBeUndefined();
});
