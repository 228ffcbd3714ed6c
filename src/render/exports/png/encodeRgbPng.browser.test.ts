import { expect, test } from "vitest";
import { encodeRgbPng } from "./encodeRgbPng.ts";

const WIDTH = 90;
const HEIGHT = 70;

/** Opaque, with so much grain on a gradient. */
function pixels(grain: number): ImageData {
  const image = new ImageData(WIDTH, HEIGHT);
  let seed = 1;
  for (let at = 0; at < image.data.length; at++) {
    seed = (seed * 48_271) % 2_147_483_647;
    const shade = 40 + (at / image.data.length) * 100;
    image.data[at] = at % 4 === 3 ? 255 : shade + (seed % 997) * (grain / 997);
  }
  return image;
}

test.each([
  ["flat colours", 0],
  ["the grain of a photo", 60],
])("%s come back from the file as they were", async (_, grain) => {
  const image = pixels(grain);
  const file = await encodeRgbPng(image);
  expect(file).toEqual(await encodeRgbPng(image));

  const bitmap = await createImageBitmap(new Blob([file]));
  const context = new OffscreenCanvas(WIDTH, HEIGHT).getContext("2d")!;
  context.drawImage(bitmap, 0, 0);
  expect(context.getImageData(0, 0, WIDTH, HEIGHT).data).toEqual(image.data);
});
