/*
 * Checks the encoder's exact bytes on a tiny picture, its repeatability on a large one, and its
 * refusal of a buffer that doesn't fit.
 */
import { inflateSync } from "node:zlib";
import { expect, test } from "vitest";
import { encodeRgbPng } from "./encodeRgbPng.ts";

test("pixels are stored without alpha, each less the one above", async () => {
  const rgba = new Uint8Array([250, 0, 5, 9, 1, 2, 3, 9, 10, 20, 30, 255, 1, 2, 4, 0]);
  const png = await encodeRgbPng(rgba, 2, 2);
  const header = "89504e470d0a1a0a0000000d49484452000000020000000208020000";
  expect(png.toString("hex")).toMatch(
    new RegExp(`^${header}00fdd49a73.*0000000049454e44ae426082$`),
  );
  // The signature takes 8 bytes and the IHDR chunk 25, so the IDAT length stands at 33 and its
  // data begins at 41.
  const length = png.readUInt32BE(33);
  const rows = inflateSync(png.subarray(41, 41 + length));
  // Each row starts with filter byte 02. In the second, 10 less 250 wraps modulo 256 to 16, which
  // is hex 10.
  expect(rows.toString("hex")).toBe("02fa000501020302101419000001");
});

// At 3871 bytes a row and 271 rows a strip this makes 11 strips, and three encodings run at once.
test("a picture of many strips gives the same bytes each time, however busy the machine", async () => {
  const width = 1290;
  const height = 2796;
  const rgba = Uint8Array.from({ length: width * height * 4 }, (_, index) => (index * 7) >> 5);
  const pictures = await Promise.all([1, 2, 3].map(() => encodeRgbPng(rgba, width, height)));
  expect(pictures[1]?.equals(pictures[0]!)).toBe(true);
  expect(pictures[2]?.equals(pictures[0]!)).toBe(true);
});

test("a buffer of another size is refused", async () => {
  await expect(encodeRgbPng(new Uint8Array(15), 2, 2)).rejects.toThrow(
    "Pixel buffer doesn't match the image size",
  );
});
