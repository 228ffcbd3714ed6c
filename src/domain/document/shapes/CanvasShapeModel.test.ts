import { expect, test } from "vitest";
import { makeShape } from "#test/documents.ts";
import { CanvasShapeModel } from "./CanvasShapeModel.ts";
import { normalizedRotation, ShapeRotation } from "./ShapeRotation.ts";

test.each([
  [-90, 270],
  [450, 90],
  [360, 0],
  [-1e-15, 360],
])("%d degrees are %d", (degrees, normalized) => {
  expect(normalizedRotation(degrees)).toBe(normalized);
});

test("the box holds the turned frame", () => {
  const shape = makeShape({ width: 100, height: 50, rotation: 90 });
  const { minX, minY, maxX, maxY } = CanvasShapeModel.aabb(shape);
  expect([minX, minY, maxX, maxY].map(Math.round)).toEqual([25, -25, 75, 75]);
});

test.each<[string, Partial<CanvasShapeModel>, readonly number[]]>([
  ["nothing more", { shadow: { radius: 40 } }, [0, 0, 100, 100]],
  ["a shadow", { shadow: { enabled: true } }, [-120, -90, 220, 250]],
  ["a turned shadow", { shadow: { enabled: true }, rotation: 90 }, [-150, -120, 190, 220]],
  [
    "a sharp shadow far off",
    { shadow: { enabled: true, radius: 0, offsetY: 300 } },
    [0, 0, 100, 400],
  ],
  ["the soft edge of a drawn device", { type: "device" }, [-3, -3, 103, 103]],
])("the visual box holds %s", (_, fields, box) => {
  const { minX, minY, maxX, maxY } = CanvasShapeModel.visualAABB(makeShape(fields));
  expect([minX, minY, maxX, maxY].map(Math.round)).toEqual(box);
});

test.each([
  { target: 100, size: { width: 400, height: 200 } },
  { target: 800, size: { width: 800, height: 400 } },
])("a device driven to a width of $target gets $size", ({ target, size }) => {
  const device = makeShape({ type: "device", width: 400, height: 200 });
  expect(CanvasShapeModel.aspectLockedSize(device, target, 400)).toEqual(size);
});

test("frames shrink about their centre to the artwork's proportions", () => {
  const shape = makeShape();
  const fitted = CanvasShapeModel.fittedToAspect(shape, { width: 200, height: 100 });
  expect(fitted).toMatchObject({ x: 0, y: 25, width: 100, height: 50 });
  expect(CanvasShapeModel.fittedToAspect(shape, { width: 100.4, height: 100 })).toBe(shape);
  const narrow = CanvasShapeModel.scaledToFitWidth(fitted, 50);
  expect(narrow).toMatchObject({ x: 25, y: 37.5, width: 50, height: 25 });
  expect(CanvasShapeModel.scaledToFitWidth(narrow, 50)).toBe(narrow);
});

test.each([
  [{ type: "device", deviceCategory: "invisible" }, false],
  [{ type: "device", deviceCategory: "invisible", deviceFrameId: "any" }, true],
  [{ type: "device" }, true],
  [{ type: "image" }, false],
] as const)("%o keeps its proportions and has no outline: %s", (fields, locks) => {
  expect(CanvasShapeModel.locksAspectRatioOnResize(makeShape(fields))).toBe(locks);
  expect(CanvasShapeModel.supportsOutlineEditing(makeShape(fields))).toBe(!locks);
});

test("a zoom back to the whole picture leaves no crop", () => {
  const zoomed = CanvasShapeModel.withImageCropScale(makeShape({ type: "image" }), 9);
  expect(zoomed.imageCrop).toEqual({ scale: 5, offsetX: 0, offsetY: 0 });
  expect(CanvasShapeModel.withImageCropScale(zoomed, 1).imageCrop).toBeUndefined();
});

test("vectors turn clockwise into a shape's axes and back", () => {
  const local = ShapeRotation.toLocal({ x: 0, y: 10 }, 90);
  expect([local.x, local.y].map(Math.round)).toEqual([10, 0]);
  const back = ShapeRotation.toCanvas(local, 90);
  expect([back.x, back.y].map(Math.round)).toEqual([0, 10]);
});
