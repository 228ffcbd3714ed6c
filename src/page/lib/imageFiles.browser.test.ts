import UTIF from "utif2";
import { expect, onTestFinished, test, vi } from "vitest";
import { BackgroundImageConfig } from "#domain/document/fills/BackgroundImageConfig.ts";
import { nestedUses } from "#test/drawing/nestedUses.ts";
import { imagePixelSize, imagePreviewUrl, pngFromImageFile, wholePicture } from "./imageFiles.ts";

const WIDTH = 40;
const HEIGHT = 20;
/** How a camera that is held upright stores its pictures: turned by a quarter. */
const TURNED = 6;

/** The left half red, the right half blue. */
function halves(): OffscreenCanvas {
  const surface = new OffscreenCanvas(WIDTH, HEIGHT);
  const context = surface.getContext("2d")!;
  context.fillStyle = "#f00";
  context.fillRect(0, 0, WIDTH / 2, HEIGHT);
  context.fillStyle = "#00f";
  context.fillRect(WIDTH / 2, 0, WIDTH / 2, HEIGHT);
  return surface;
}

const encoded = (type: string): Promise<Blob> => halves().convertToBlob({ type, quality: 1 });

function tiff(orientation: number): Blob {
  const { data } = halves().getContext("2d")!.getImageData(0, 0, WIDTH, HEIGHT);
  return storedTiff(data, WIDTH, HEIGHT, { t274: [orientation] });
}

const PIXELS_AT = 1000;

/** A TIFF with these bytes as its pixels: RGBA of 8 bits unless the fields say otherwise. */
function storedTiff(
  pixels: Iterable<number>,
  width: number,
  height: number,
  fields: Readonly<Record<`t${number}`, readonly number[]>>,
): Blob {
  const file = UTIF.encodeImage(Uint8Array.from(pixels), width, height, fields as never);
  // Compressed, few pixels can take more room than the encoder leaves them.
  return new Blob([file.slice(0, PIXELS_AT), Uint8Array.from(pixels), file.slice(PIXELS_AT)], {
    type: "image/tiff",
  });
}

/** An EXIF segment that says no more than `TURNED`, as it stands in a JPEG. */
const EXIF =
  "\xff\xe1\0\x22Exif\0\0MM\0*\0\0\0\x08\0\x01" +
  `\x01\x12\0\x03\0\0\0\x01\0${String.fromCharCode(TURNED)}\0\0\0\0\0\0`;

async function turnedJpeg(): Promise<Blob> {
  const jpeg = await encoded("image/jpeg");
  const exif = Uint8Array.from(EXIF, (character) => character.charCodeAt(0));
  return new Blob([jpeg.slice(0, 2), exif, jpeg.slice(2)], { type: "image/jpeg" });
}

/** "red" or "blue" for the middle of each quarter, row by row. */
async function quarters(png: BlobPart): Promise<string> {
  const picture = await createImageBitmap(new Blob([png]));
  const { width, height } = picture;
  const context = new OffscreenCanvas(width, height).getContext("2d")!;
  context.drawImage(picture, 0, 0);
  const colors = [1, 3].flatMap((y) =>
    [1, 3].map((x) => {
      const [red, , blue] = context.getImageData((x * width) / 4, (y * height) / 4, 1, 1).data;
      return red! > 240 && blue! < 15 ? "red" : blue! > 240 && red! < 15 ? "blue" : "other";
    }),
  );
  return colors.join(" ");
}

// The first: a worker that has started once would pack this one, too.
test("where the worker can't start, as a later version has replaced it, photos are packed all the same", async () => {
  const BrowsersWorker = Worker;
  const start = vi.fn(function start() {
    return new BrowsersWorker("/gone.js");
  });
  vi.stubGlobal("Worker", start);
  onTestFinished(() => void vi.unstubAllGlobals());
  const { data } = await pngFromImageFile(await encoded("image/jpeg"));
  expect(start).toHaveBeenCalledOnce();
  expect(await quarters(data)).toBe("red blue red blue");
});

const LYING = [WIDTH, HEIGHT, "red blue red blue"] as const;
const UPRIGHT = [HEIGHT, WIDTH, "red red blue blue"] as const;

test.each([
  ["a JPEG", () => encoded("image/jpeg"), LYING],
  ["a JPEG stored on its side", turnedJpeg, UPRIGHT],
  ["a WebP", () => encoded("image/webp"), LYING],
  ["a TIFF", () => tiff(1), LYING],
  ["a TIFF stored on its side", () => tiff(TURNED), UPRIGHT],
])("%s is measured and becomes a PNG as it is seen", async (_, make, [width, height, colors]) => {
  const file = await make();
  expect(await imagePixelSize(file)).toEqual({ width, height });
  const png = await pngFromImageFile(file);
  expect([png.width, png.height]).toEqual([width, height]);
  expect(await quarters(png.data)).toBe(colors);
});

test("a TIFF is decoded once: once measured, it is a file that the browser reads", async () => {
  const { size, file } = await wholePicture(tiff(TURNED));
  expect(await createImageBitmap(file)).toMatchObject(size);
  const photo = await encoded("image/jpeg");
  expect((await wholePicture(photo)).file).toBe(photo);
});

/** The pixels of a picture, each as its red, green, blue and opacity. */
async function pixels(png: BlobPart): Promise<readonly (readonly number[])[]> {
  const picture = await createImageBitmap(new Blob([png]));
  const { width, height } = picture;
  const context = new OffscreenCanvas(width, height).getContext("2d")!;
  context.drawImage(picture, 0, 0);
  const { data } = context.getImageData(0, 0, width, height);
  return Array.from({ length: width * height }, (_, index) => [
    ...data.subarray(index * 4, index * 4 + 4),
  ]);
}

const RED = [255, 0, 0, 255];
const BLUE = [0, 0, 255, 255];
const grey = (value: number) => [value, value, value, 255];

/** Each of two pixels side by side. */
test.each([
  ["4-bit grey", [0x3f], { t258: [4], t262: [1], t277: [1] }, [grey(51), grey(255)]],
  ["2-bit grey, white first", [0x10], { t258: [2], t262: [0], t277: [1] }, [grey(255), grey(170)]],
  ["16-bit grey", [128, 9, 255, 9], { t258: [16], t262: [1], t277: [1] }, [grey(128), grey(255)]],
  [
    "separate colour planes",
    [255, 0, 0, 0, 0, 255],
    { t258: [8, 8, 8], t277: [3], t284: [2], t273: [1000, 1002, 1004], t279: [2, 2, 2] },
    [RED, BLUE],
  ],
  ["CMYK", [0, 255, 255, 0, 0, 0, 0, 204], { t262: [5] }, [RED, grey(51)]],
  ["premultiplied colours", [51, 0, 0, 51, 0, 0, 255, 255], { t338: [1] }, [[255, 0, 0, 51], BLUE]],
  [
    "bits from right to left",
    [0b10],
    { t258: [1], t262: [1], t266: [2], t277: [1] },
    [grey(0), grey(255)],
  ],
  [
    "Deflate",
    [120, 218, 251, 207, 192, 240, 31, 136, 254, 3, 0, 15, 248, 3, 253],
    { t259: [8], t279: [15] },
    [RED, BLUE],
  ],
  [
    "Deflate of the differences between pixels",
    [120, 156, 251, 207, 192, 192, 200, 240, 31, 0, 7, 2, 2, 0],
    { t259: [8], t258: [8, 8, 8], t277: [3], t279: [14], t317: [2] },
    [RED, BLUE],
  ],
  [
    "colours beside which something else is stored",
    [255, 0, 0, 9, 0, 0, 255, 9],
    { t338: [0] },
    [RED, BLUE],
  ],
])("a TIFF with %s comes out as it is meant", async (_, stored, fields, expected) => {
  const { data } = await pngFromImageFile(storedTiff(stored, 2, 1, fields));
  expect(await pixels(data)).toEqual(expected);
});

test.each([
  ["Lab colours", { t262: [8] }],
  ["signed numbers", { t339: [2, 2, 2, 2] }],
  ["more pixels than the memory takes", { t256: [60_000], t257: [60_000] }],
])("a TIFF with %s is refused with the way out", async (_, fields) => {
  const file = storedTiff([1, 2, 3, 4], 1, 1, fields);
  await expect(pngFromImageFile(file)).rejects.toThrow("save the picture as a PNG");
});

test("so is an SVG, whatever stands before its drawing", async () => {
  const file = new Blob(['<?xml version="1.0"?>\n<!-- Made by hand -->\n<svg viewBox="0 0 9 9"/>']);
  await expect(pngFromImageFile(file)).rejects.toThrow(
    "an SVG can't be used as a picture; save it",
  );
});

test("a TIFF whose pages form a ring shows the first", async () => {
  const file = await storedTiff([255, 0, 0, 255], 1, 1, {}).arrayBuffer();
  const view = new DataView(file);
  const firstPage = view.getUint32(4);
  view.setUint32(firstPage + 2 + view.getUint16(firstPage) * 12, firstPage);
  const { data } = await pngFromImageFile(new Blob([file], { type: "image/tiff" }));
  expect(await pixels(data)).toEqual([RED]);
});

test("a whole PNG stays as it is", async () => {
  const png = await encoded("image/png");
  const data = new Uint8Array(await png.arrayBuffer());
  expect(await pngFromImageFile(png)).toEqual({ width: WIDTH, height: HEIGHT, data });
});

test.each([
  ["PNG", () => encoded("image/png")],
  ["JPEG", () => encoded("image/jpeg")],
  ["WebP", () => encoded("image/webp")],
  ["TIFF", () => tiff(1)],
])("a half-copied %s is refused", async (_, make) => {
  const file = await make();
  const half = file.slice(0, file.size / 2, file.type);
  await expect(pngFromImageFile(half)).rejects.toThrow("not copied to its end yet");
});

test("a PNG for whose rest there is only room yet is refused", async () => {
  const png = await encoded("image/png");
  const start = png.slice(0, png.size / 2);
  const file = new Blob([start, new Uint8Array(png.size - start.size)]);
  await expect(pngFromImageFile(file)).rejects.toThrow("not copied to its end yet");
});

test("sizes come from headers: the rest may be missing", async () => {
  const start = (await encoded("image/png")).slice(0, 24);
  expect(await imagePixelSize(start)).toEqual({ width: WIDTH, height: HEIGHT });
  const jpeg = new Uint8Array(await (await encoded("image/jpeg")).arrayBuffer());
  const startOfScan = jpeg.findIndex((byte, at) => byte === 0xff && jpeg[at + 1] === 0xda);
  const header = new Blob([jpeg.subarray(0, startOfScan)]);
  expect(await imagePixelSize(header)).toEqual({ width: WIDTH, height: HEIGHT });
});

test("what is no picture has no size and doesn't become one", async () => {
  for (const type of ["image/png", "image/tiff"]) {
    const file = new Blob(["no picture at all, whatever its type"], { type });
    expect(await imagePixelSize(file)).toBeUndefined();
    await expect(pngFromImageFile(file)).rejects.toThrow();
  }
});

test.each([
  [{ fileName: "a.png" }, "of/a.png"],
  [{ svgContent: nestedUses(1) }, expect.stringMatching(/^data:image\/svg/)],
  [{ svgContent: nestedUses(20) }, undefined],
  [{ fileName: "a.SVG" }, undefined],
])("of a fill with %j the preview is %s", (source, url) => {
  const config = BackgroundImageConfig.withSource(BackgroundImageConfig.make(), source);
  expect(imagePreviewUrl(config, (fileName) => `of/${fileName}`)).toEqual(url);
});
