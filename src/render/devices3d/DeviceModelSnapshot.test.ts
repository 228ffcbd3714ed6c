/*
 * Checks with plain numbers, and without rendering, how large a snapshot is, which requests share
 * one, and how texture coordinates are laid over a screen. The key tests change single fields of
 * one base request and compare the results. The coordinate tests read back the array they handed
 * in, because it is rewritten in place.
 */
import { describe, expect, test } from "vitest";
import type { DeviceModelRequest } from "./DeviceModelRequest.ts";
import { DeviceModelSnapshot } from "./DeviceModelSnapshot.ts";

describe("pixelSize", () => {
  // Example for the editor: 200 x 400 wants 600 along its long edge, which goes up to five steps
  // of 128, so 640, and the short edge follows with 320. For an export of 3200 x 1600 the budget
  // allows a factor of 1.28, less than 1.5, hence 4096 x 2048.
  test.each([
    ["editor", 200, 400, 320, 640, "one and a half times the size, at most 1024 long"],
    ["editor", 4000, 1000, 1024, 256, "capped"],
    ["editor", 60, 120, 128, 256, "rounded up to a step"],
    ["editor", 60, 122, 126, 256, "the short edge follows the ratio"],
    ["editor", 0, 0, 128, 128, "an empty shape counts as one pixel"],
    ["export", 500, 1000, 750, 1500, "one and a half times the size"],
    ["export", 3200, 1600, 4096, 2048, "up to the budget"],
    ["export", 5000, 2500, 5000, 2500, "never reduced"],
    ["export", 0.5, 0.2, 2, 2, "an empty shape counts as one pixel"],
  ])("%s of %d x %d is %d x %d: %s", (target, width, height, expectedWidth, expectedHeight) => {
    expect(DeviceModelSnapshot.pixelSize(width, height, target === "export")).toEqual({
      width: expectedWidth,
      height: expectedHeight,
    });
  });
});

describe("cacheKey", () => {
  // Comes out as 569 in the key, since 0.5686 is counted in thousandths.
  const grey = 145 / 255;
  const request: DeviceModelRequest & { screenshotIdentity?: string } = {
    shapeId: "A",
    frameId: "iphone16model-default-portrait",
    modelSpec: {
      resourceName: "model",
      screenMaterialName: "Screen",
      screenRenderingMode: "overlayPlane",
      targetBodyHeight: 2,
      cameraDistance: 5,
      baseYawDegrees: 0,
      defaultPitch: 0,
      defaultYaw: 0,
      screenUVPadding: 0,
      screenUVOffsetY: 0,
    },
    isLandscape: false,
    isExport: false,
    pixelSize: { width: 512, height: 1024 },
    screenshotIdentity: "3",
    pitch: -22,
    yaw: -14,
    material: {},
    lighting: {},
    bodyColor: { red: grey, green: grey, blue: grey, opacity: 1 },
  };
  const key = (changes: Partial<typeof request>) =>
    DeviceModelSnapshot.cacheKey({ ...request, ...changes });

  test("names everything that a snapshot shows", () => {
    // Angles are counted in steps of 0.25 on the canvas, so -22 gives -88; intensities in
    // thousandths, so 1800 gives 1800000.
    expect(key({})).toBe(
      "iphone16model-default-portrait|canvas|512x1024|3|p-88|y-56|glossy|a1800000|k1600000|r900000|569-569-569-1000",
    );
    expect(key({ screenshotIdentity: undefined }).split("|")[3]).toBe("no-image");
  });

  test("is the same for a default spelled out", () => {
    const spelledOut = {
      material: { finish: "glossy" },
      lighting: { keyIntensity: 1600 },
    } as const;
    // The key is made of resolved values, so leaving a field out and naming its default must not
    // cost a second picture.
    expect(key(spelledOut)).toBe(key({}));
  });

  test("holds poses apart by quarter degrees on the canvas, finely in exports", () => {
    // -22.1 is -88.4 steps and -22.125 is -88.5; `Math.round` takes halves upwards, so both give
    // -88. At -22.13 the count is -88.52 and falls to -89.
    expect(key({ pitch: -22.1 })).toBe(key({ pitch: -22.125 }));
    expect(key({ pitch: -22.13 })).not.toBe(key({ pitch: -22.125 }));
    expect(key({ pitch: -22.1, isExport: true })).not.toBe(key({ pitch: -22.101, isExport: true }));
  });
});

describe("remapScreenUVs", () => {
  test("lays the upright picture over the mesh, padded and moved along its height", () => {
    // Bottom right, top right, top left, of a mesh that covers a part of the texture.
    const uvs = [0.2, 0.4, 0.6, 0.4, 0.6, 0.8];
    // The first pair is the lowest in both directions: u becomes 0 - 0.1 - 0.05 = -0.15 and v
    // becomes -0.1. Swapped and taken from 1, they give 1.1 and 1.15.
    DeviceModelSnapshot.remapScreenUVs(uvs, 0.1, -0.05);
    const expected = [1.1, 1.15, 1.1, -0.05, -0.1, -0.05];
    uvs.forEach((value, index) => expect(value).toBeCloseTo(expected[index]!, 9));
  });

  test("leaves a mesh without extent alone", () => {
    // The first coordinate spans only 0.0005, below the limit of 0.001; stretching it to the whole
    // picture would divide by next to nothing.
    const uvs = [0.2, 0.4, 0.2005, 0.8];
    DeviceModelSnapshot.remapScreenUVs(uvs, 0.1, 0);
    expect(uvs).toEqual([0.2, 0.4, 0.2005, 0.8]);
  });
});
