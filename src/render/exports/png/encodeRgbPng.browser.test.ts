import { expect, test } from "vitest";
import { encodeRgbPng } from "./encodeRgbPng.ts";

/** Opaque pixels, with so much grain on a gradient. */
function pixels(width: number, height: number, grain: number): ImageData {
  const image = new ImageData(width, height);
  let seed = 1;
  for (let at = 0; at < image.data.length; at++) {
    seed = (seed * 48_271) % 2_147_483_647;
    const shade = 40 + (at / image.data.length) * 100;
    image.data[at] = at % 4 === 3 ? 255 : shade + (seed % 997) * (grain / 997);
  }
  return image;
}

test.each([
  ["flat colours", 900, 700, 0],
  ["the grain of a photo", 900, 700, 60],
  ["pixels that nothing foretells", 700, 500, 256],
  ["a single pixel", 1, 1, 60],
  ["one column", 1, 3000, 60],
  ["the widest canvas", 65_535, 5, 60],
])("%s come back from the file as they were", async (_, width, height, grain) => {
  const image = pixels(width, height, grain);
  const file = await encodeRgbPng(image);
  expect(file).toEqual(await encodeRgbPng(image));

  const bitmap = await createImageBitmap(new Blob([file]));
  const context = new OffscreenCanvas(width, height).getContext("2d")!;
  context.drawImage(bitmap, 0, 0);
  const { data } = context.getImageData(0, 0, width, height);
  expect(data.findIndex((part, at) => part !== image.data[at])).toBe(-1);
});
