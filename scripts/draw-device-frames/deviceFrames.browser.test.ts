import { describe, expect, test } from "vitest";
import { DeviceFrameCatalog } from "#domain/deviceFrames/DeviceFrameCatalog.ts";
import { deviceFrameUrl } from "#render/resources/deviceFrameUrl.ts";
import { drawDeviceFrame } from "./drawDeviceFrame.ts";
import { screenOf } from "./FrameArt.ts";

/** Frames that show a picture as it is, not turned. */
const pictured = DeviceFrameCatalog.allFrames.filter(({ id, imageName }) => id === imageName);

test("every picture that the catalog names is one of these", () => {
  const named = new Set(DeviceFrameCatalog.allFrames.flatMap(({ imageName }) => imageName ?? []));
  expect(new Set(pictured.map(({ id }) => id))).toEqual(named);
  expect(named.size).toBe(50);
});

describe.each(pictured)("$id", (frame) => {
  const { spec } = frame;

  test("is as large as its spec says and see-through where the screen lies", async () => {
    const picture = await decode(frame.id);
    expect([picture.width, picture.height]).toEqual([spec.frameWidth, spec.frameHeight]);

    const screen = screenOf(spec);
    const left = Math.round(screen.x);
    const top = Math.round(screen.y);
    const right = Math.round(screen.x + screen.width);
    const bottom = Math.round(screen.y + screen.height);
    const alphaAt = (x: number, y: number) =>
      picture.data[4 * (Math.round(y) * picture.width + Math.round(x)) + 3]!;
    // Clear of the corners, and of a camera in the middle of the upper edge.
    const x = left + screen.width * 0.43;
    const y = top + screen.height * 0.45;
    for (const [side, inside, outside] of [
      ["left", alphaAt(left, y), alphaAt(left - 1, y)],
      ["right", alphaAt(right - 1, y), alphaAt(right, y)],
      ["top", alphaAt(x, top), alphaAt(x, top - 1)],
      ["bottom", alphaAt(x, bottom - 1), alphaAt(x, bottom)],
    ] as const) {
      expect(inside, `within the ${side} edge`).toBeLessThan(64);
      expect(outside, `beyond the ${side} edge`).toBe(255);
    }

    // Cameras and rounded corners take only a little of the screen.
    let seeThrough = 0;
    for (let row = top; row < bottom; row++) {
      for (let column = left; column < right; column++) {
        if (alphaAt(column, row) === 0) seeThrough++;
      }
    }
    expect(seeThrough / (screen.width * screen.height)).toBeGreaterThan(0.9);
  });
});

/** One colour of each model. */
const models = pictured.filter(
  ({ modelName }, index) => pictured.findIndex((other) => other.modelName === modelName) === index,
);

test.each(models)("$id is what the script draws", async (frame) => {
  const { frameHeight } = frame.spec;
  const shipped = await decode(frame.id);
  // A strip below the upper edge of the screen, with sides, corners and bands.
  const rows = { from: Math.round(frameHeight * 0.12), to: Math.round(frameHeight * 0.14) };
  const drawn = drawDeviceFrame(frame, rows).data;
  const rowBytes = shipped.width * 4;
  const expected = shipped.data.subarray(rows.from * rowBytes, rows.to * rowBytes);
  // Browsers of other versions may round colours and edges otherwise.
  const differing = drawn.filter((value, index) => Math.abs(value - expected[index]!) > 12);
  expect(differing.length / drawn.length).toBeLessThan(0.001);
});

async function decode(imageName: string): Promise<ImageData> {
  const file = await fetch(deviceFrameUrl(imageName)!);
  const bitmap = await createImageBitmap(await file.blob());
  const surface = new OffscreenCanvas(bitmap.width, bitmap.height).getContext("2d")!;
  surface.drawImage(bitmap, 0, 0);
  return surface.getImageData(0, 0, bitmap.width, bitmap.height);
}
