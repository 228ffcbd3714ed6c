/*
 * Decodes the shipped frame pictures in a real browser and holds their pixels against the numbers
 * in the catalog. The per-frame tests run only over frames named like their own picture, so the
 * first test proves that this list leaves out no picture that the catalog names.
 */
import { describe, expect, test } from "vitest";
import { DeviceFrameCatalog } from "../../domain/deviceFrames/DeviceFrameCatalog.ts";
import { DeviceFrameImageSpec } from "../../domain/deviceFrames/DeviceFrameImageSpec.ts";
import { deviceFrameUrl } from "./deviceFrameUrl.ts";

/** Frames that show a picture as it is, not turned. */
const pictured = DeviceFrameCatalog.allFrames.filter(({ id, imageName }) => id === imageName);

test("every picture that the catalog names is one of these", () => {
  const named = new Set(DeviceFrameCatalog.allFrames.flatMap(({ imageName }) => imageName ?? []));
  expect(new Set(pictured.map(({ id }) => id))).toEqual(named);
  // Two empty sets would be equal as well; the count rules that out.
  expect(named.size).toBe(50);
});

describe.each(pictured)("$id", ({ id, spec }) => {
  test("is as large as its spec says and see-through where the screen lies", async () => {
    const picture = await decode(deviceFrameUrl(id)!);
    const size = { width: spec.frameWidth, height: spec.frameHeight };
    expect({ width: picture.width, height: picture.height }).toEqual(size);

    const screen = DeviceFrameImageSpec.screenRect(spec, size);
    const left = Math.round(screen.x);
    const top = Math.round(screen.y);
    const right = Math.round(screen.x + screen.width);
    const bottom = Math.round(screen.y + screen.height);
    // A pixel takes four bytes, the last of them its alpha.
    const alphaAt = (x: number, y: number) =>
      picture.data[4 * (Math.round(y) * picture.width + Math.round(x)) + 3]!;
    // Clear of the corners, and of a camera in the middle of the upper edge.
    const x = left + screen.width * 0.43;
    const y = top + screen.height * 0.45;
    // `right` and `bottom` are exclusive: with `left` 10 and a width of 100, column 109 is the
    // last of the screen and 110 the first of the frame.
    for (const [side, inside, outside] of [
      ["left", alphaAt(left, y), alphaAt(left - 1, y)],
      ["right", alphaAt(right - 1, y), alphaAt(right, y)],
      ["top", alphaAt(x, top), alphaAt(x, top - 1)],
      ["bottom", alphaAt(x, bottom - 1), alphaAt(x, bottom)],
    ] as const) {
      // A soft edge may leave a trace within the screen, but the frame must be opaque from its
      // first pixel on.
      expect(inside, `within the ${side} edge`).toBeLessThan(32);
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

async function decode(url: string): Promise<ImageData> {
  const bitmap = await createImageBitmap(await (await fetch(url)).blob());
  const surface = new OffscreenCanvas(bitmap.width, bitmap.height).getContext("2d")!;
  surface.drawImage(bitmap, 0, 0);
  return surface.getImageData(0, 0, bitmap.width, bitmap.height);
}
