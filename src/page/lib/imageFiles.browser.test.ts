import UTIF from "utif2";
import { expect, test } from "vitest";
import { imagePixelSize, pngFromImageFile } from "./imageFiles.ts";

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
  const file = UTIF.encodeImage(new Uint8Array(data), WIDTH, HEIGHT, {
    t274: [orientation],
  } as never);
  return new Blob([file], { type: "image/tiff" });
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

test("a PNG stays as it is, and sizes come from headers: the rest may be missing", async () => {
  const png = await encoded("image/png");
  const start = png.slice(0, 24);
  expect(await pngFromImageFile(start)).toEqual({
    width: WIDTH,
    height: HEIGHT,
    data: new Uint8Array(await start.arrayBuffer()),
  });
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
