import { describe, expect, it } from "vitest";
import { makeRow, makeShape } from "#test/documents.ts";
import { ShapeProperties } from "./ShapeProperties.ts";

describe("geometry fields", () => {
  const row = makeRow({ templateWidth: 1242 });

  it("count x from the shape's own screenshot", () => {
    const shape = makeShape({ x: 2600 });
    expect(ShapeProperties.geometryValue(row, shape, "x")).toBe(116);
    expect(ShapeProperties.withGeometry(row, shape, "x", 50).x).toBe(2534);
  });

  it("hold a size to the least one and to locked proportions", () => {
    const rectangle = makeShape({ x: 7, width: 400, height: 300 });
    const device = makeShape({ type: "device", x: 7, width: 400, height: 800 });
    const typed = (shape: typeof device) => ShapeProperties.withGeometry(row, shape, "width", 10);
    expect(typed(rectangle)).toMatchObject({ x: 7, width: 20, height: 300 });
    expect(typed(device)).toMatchObject({ x: 7, width: 200, height: 400 });
  });
});

it.each([
  ["a length", "12,6", 13, ShapeProperties.parseGeometry],
  ["a length", "-12.5", -13, ShapeProperties.parseGeometry],
  ["a length", "12px", undefined, ShapeProperties.parseGeometry],
  ["an opacity", "50", 0.5, ShapeProperties.parseOpacity],
  ["an opacity", "150", 1, ShapeProperties.parseOpacity],
  ["an opacity", "50%", undefined, ShapeProperties.parseOpacity],
  ["a rotation", "-90", 270, ShapeProperties.parseRotation],
  ["a rotation", "12,5", 12.5, ShapeProperties.parseRotation],
  ["a rotation", "", undefined, ShapeProperties.parseRotation],
])("%s typed as %j is %j", (_, text, value, parse) => {
  expect(parse(text)).toBe(value);
});

it.each([
  [45, "45"],
  [12.345, "12.3"],
  [359.96, "360"],
])("shows a rotation of %d as %j", (degrees, text) => {
  expect(ShapeProperties.formatRotation(degrees)).toBe(text);
});

it("keeps a gradient while another fill is chosen", () => {
  const gradient = ShapeProperties.withFillStyle(makeShape(), "gradient");
  const plain = ShapeProperties.withFillStyle(gradient, "color");
  expect(plain.fillStyle).toBeUndefined();
  const again = ShapeProperties.withFillStyle(plain, "gradient");
  expect(again.fillGradientConfig).toBe(gradient.fillGradientConfig);
});

it("switches an outline on with a colour and a width, and off without a trace", () => {
  const outlined = ShapeProperties.withOutline(makeShape({ id: "a" }), true);
  expect(ShapeProperties.hasOutline(outlined)).toBe(true);
  expect(ShapeProperties.withOutline(outlined, false)).toEqual(makeShape({ id: "a" }));
});

it("names the type that all shapes share", () => {
  const text = makeShape({ type: "text" });
  expect(ShapeProperties.commonType([text, text])).toBe("text");
  expect(ShapeProperties.commonType([text, makeShape()])).toBeUndefined();
  expect(ShapeProperties.commonType([])).toBeUndefined();
});
