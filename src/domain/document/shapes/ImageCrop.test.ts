import { expect, test } from "vitest";
import { ImageCrop } from "./ImageCrop.ts";

const SQUARE = { width: 100, height: 100 };
const WIDE = { width: 200, height: 100 };
const crop = (scale: number, offsetX = 0, offsetY = 0): ImageCrop => ({ scale, offsetX, offsetY });

test.each([
  { crop: crop(0.5, 1, 1), picture: SQUARE, clamped: crop(1) },
  { crop: crop(7, 9, -9), picture: SQUARE, clamped: crop(5, 2, -2) },
  { crop: crop(2, 1, -1), picture: SQUARE, clamped: crop(2, 0.5, -0.5) },
  { crop: crop(1, 1, 1), picture: WIDE, clamped: crop(1, 0.5) },
  { crop: crop(3, 1, 1), picture: { width: 100, height: 0 }, clamped: crop(3) },
])("$crop of $picture is held to $clamped", ({ crop, picture, clamped }) => {
  expect(ImageCrop.clampedTo(crop, picture, SQUARE)).toEqual(clamped);
});

test("a picture covers its frame, moved by the crop", () => {
  expect(ImageCrop.pictureRect(crop(1, 0.25), WIDE, SQUARE)).toEqual({
    x: -75,
    y: -50,
    width: 200,
    height: 100,
  });
  const empty = { width: 0, height: 0 };
  expect(ImageCrop.pictureRect(crop(2), empty, SQUARE)).toEqual({ x: -50, y: -50, ...SQUARE });
});

test("a pan follows the pointer on a turned shape, and starts from a crop within its limits", () => {
  const panned = ImageCrop.panned(crop(2, 9), { x: 0, y: -10 }, 90, SQUARE, SQUARE);
  expect(panned.offsetX).toBeCloseTo(0.4);
  expect(panned.offsetY).toBeCloseTo(0);
});

test("the picture stays in its place on the canvas when a turned frame changes", () => {
  const from = { x: 0, y: 0, ...SQUARE };
  const to = { x: 30, y: 10, width: 60, height: 80 };
  const start = crop(2, 0.1, -0.1);
  const refitted = ImageCrop.refitted(start, from, to, 30, WIDE);
  const placeBefore = ImageCrop.uncroppedFrame(start, from, 30, WIDE);
  const placeAfter = ImageCrop.uncroppedFrame(refitted, to, 30, WIDE);
  for (const side of ["x", "y", "width", "height"] as const) {
    expect(placeAfter[side]).toBeCloseTo(placeBefore[side], 9);
  }
  expect(ImageCrop.refitted(start, from, { ...to, width: 0 }, 30, WIDE)).toBe(start);
});

test("the identity is not stored", () => {
  expect(ImageCrop.stored(crop(1 + 1e-10))).toBeUndefined();
  expect(ImageCrop.stored(crop(1, 1e-8))).toBeDefined();
});
