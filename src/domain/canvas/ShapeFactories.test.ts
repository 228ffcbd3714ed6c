import { describe, expect, it } from "vitest";
import { makeRow } from "#test/documents.ts";
import { CodableColor } from "../document/fills/CodableColor.ts";
import { ShapeFactories } from "./ShapeFactories.ts";

const center = { x: 621, y: 1344 };
const row = makeRow({ templateWidth: 1242, templateHeight: 2688 });

it("places new shapes in the screenshot in view", () => {
  expect(ShapeFactories.placementCenter(row)).toEqual({ x: 621, y: 1344 });
  expect(ShapeFactories.placementCenter(row, 1300)).toEqual({ x: 1863, y: 1344 });
  expect(ShapeFactories.placementCenter(row, 99999)).toEqual({ x: 3105, y: 1344 });
});

describe("the Insert menu", () => {
  it("makes a shape around the point", () => {
    const shape = ShapeFactories.defaultShape("rectangle", row, center, () => 0);
    expect(shape).toEqual({
      id: expect.stringMatching(/^[0-9A-F-]{36}$/),
      type: "rectangle",
      x: 371,
      y: 1144,
      width: 500,
      height: 400,
      rotation: 0,
      borderRadius: 0,
      colorData: CodableColor.make(1, 149 / 255, 0),
      opacity: 1,
    });
  });

  it("makes a text as tall as it sets, with some air", () => {
    const shape = ShapeFactories.defaultShape("text", row, center, ({ width, fontSize }) =>
      width === 700 && fontSize === 110 ? 250.3 : 0,
    );
    expect(shape).toMatchObject({ height: 273, y: 1344 - 273 / 2, x: 271 });
  });

  it("makes smaller shapes for a watch and for a feature graphic", () => {
    const watch = { ...row, templateWidth: 410, templateHeight: 502 };
    const text = ShapeFactories.defaultShape("text", watch, { x: 205, y: 251 }, () => 100);
    expect(text).toMatchObject({ x: 20.5, width: 369, fontSize: 36 });
    const graphic = { ...row, templateWidth: 1024, templateHeight: 500 };
    const circle = ShapeFactories.defaultShape("circle", graphic, { x: 512, y: 250 }, () => 0);
    expect(circle!.width).toBeCloseTo(208, 0);
  });

  it("makes a device of the row's kind, in the row's frame where there is one", () => {
    const plain = ShapeFactories.defaultDevice(row, center);
    expect(plain).toMatchObject({ deviceCategory: "iphone", shadow: { enabled: true } });
    expect(plain.height).toBeCloseTo(2150.4);
    expect(plain.x + plain.width / 2).toBeCloseTo(621);

    const frameId = "iphone17-black-landscape";
    const framed = ShapeFactories.defaultDevice({ ...row, defaultDeviceFrameId: frameId }, center);
    expect(framed.deviceFrameId).toBe(frameId);
    expect(framed.x + framed.width / 2).toBeCloseTo(621);
    expect(framed.y + framed.height / 2).toBeCloseTo(1344);

    const unknown = ShapeFactories.defaultDevice({ ...row, defaultDeviceFrameId: "gone" }, center);
    expect(unknown.deviceFrameId).toBeUndefined();
  });
});

describe("a picture", () => {
  it.each([
    ["iphone", undefined, 1290, 2796],
    ["android", "android", 1290, 2796],
    ["androidTablet", "androidTablet", 2048, 2732],
    ["ipadPro13", "android", 2048, 2732],
  ] as const)("becomes a device: %s in a row of %s", (category, rowCategory, width, height) => {
    const target = { ...row, defaultDeviceCategory: rowCategory };
    const shape = ShapeFactories.imageShape(target, center, { width, height });
    expect(shape).toMatchObject({ type: "device", deviceCategory: category });
  });

  it("stays within nine tenths of the screenshot in a frame", () => {
    // A landscape screenshot goes into a landscape frame, wider than the screenshot.
    const shape = ShapeFactories.imageShape(row, center, { width: 2796, height: 1290 });
    expect(shape.deviceFrameId).toMatch(/landscape$/);
    expect(shape.width).toBeCloseTo(0.9 * 1242);
    expect(shape.x + shape.width / 2).toBeCloseTo(621);
    expect(shape.y + shape.height / 2).toBeCloseTo(1344);
  });

  it.each([
    [4000, 1000, 800, 200],
    [100, 50, 100, 50],
  ])("of %d by %d that no device claims is %d by %d", (width, height, shownWidth, shownHeight) => {
    const shape = ShapeFactories.imageShape(makeRow(), center, { width, height });
    expect(shape).toMatchObject({ type: "image", width: shownWidth, height: shownHeight });
  });
});

describe("artwork", () => {
  it.each([
    [row, { width: 1000, height: 500 }, { width: 496.8, height: 248.4 }],
    [row, { width: 10, height: 20 }, { width: 128, height: 256 }],
    [
      makeRow({ templateWidth: 500, templateHeight: 500 }),
      { width: 10, height: 20 },
      { width: 100, height: 200 },
    ],
  ])("is brought into range", (target, natural, size) => {
    const shape = ShapeFactories.svg(target, center, "<svg/>", natural);
    expect(shape.width).toBeCloseTo(size.width);
    expect(shape.height).toBeCloseTo(size.height);
  });

  it("is recoloured only when a colour is given", () => {
    const size = { width: 300, height: 300 };
    const plain = ShapeFactories.svg(row, center, "<svg/>", size);
    const colored = ShapeFactories.svg(row, center, "<svg/>", size, CodableColor.black);
    expect(plain).toMatchObject({ svgUseColor: false, colorData: CodableColor.white });
    expect(colored).toMatchObject({ svgUseColor: true, colorData: CodableColor.black });
  });
});
