/*
 * Draws device shapes onto small surfaces and checks single pixels, chosen so that each colour
 * tells which part was painted there. The helper makes a surface of exactly the shape's size,
 * supplies a two-coloured screenshot and passes a green default body. Screens without a screenshot
 * are white, so body and screen differ clearly in their red channel. The first group covers the
 * frames drawn in code, the second those that the catalog describes by a picture or a 3D model.
 */
import { describe, expect, test } from "vitest";
import { DeviceFrameCatalog } from "#domain/deviceFrames/DeviceFrameCatalog.ts";
import { DeviceFrameImageSpec } from "#domain/deviceFrames/DeviceFrameImageSpec.ts";
import { CodableColor } from "#domain/document/fills/CodableColor.ts";
import type { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import type { DrawingContext } from "#render/DrawingContext.ts";
import { makeShape } from "#test/documents.ts";
import { inkBounds, pictureOf, pixelAt, surface } from "#test/drawing/pixels.ts";
import { loaded } from "#test/drawing/resources.ts";
import type { DeviceModelRequest } from "../devices3d/DeviceModelRequest.ts";
import { drawDevice } from "./drawDevice.ts";

const WHITE = [255, 255, 255, 255];
const RED = [255, 0, 0, 255];
const BLUE = [0, 0, 255, 255];
const BODY = CodableColor.make(0, 1, 0);

/**
 * Twice as wide as it is high, red in its left half and blue in its right, so a pixel tells which
 * part of the screenshot landed there.
 */
const images = { "screen.png": pictureOf(1000, 500, "#f00", "#00f") };

function drawn(
  fields: Partial<CanvasShapeModel>,
  resources: Parameters<typeof loaded>[0] = {},
): DrawingContext {
  const shape = makeShape({ type: "device", ...fields });
  const context = surface(shape.width, shape.height);
  drawDevice(context, shape, loaded({ images, ...resources }), BODY);
  return context;
}

/** Whether a pixel shows the green body, under whatever sheen and edge. */
function isBody(context: DrawingContext, x: number, y: number): boolean {
  // The limits leave room for the light laid over the colour. On the laptop's base at y = 404 that
  // is white of about 0.075, which lifts red from 0 to about 19. Full alpha rules out the shadow
  // beside the body.
  const [red = 0, green = 0, blue = 0, alpha = 0] = pixelAt(context, x, y);
  return alpha === 255 && green > 200 && red < 120 && blue < 120;
}

describe("frames drawn in code", () => {
  // Each box is one in which a base unit is one pixel. Points: in the body and in the screen.
  test.each<[Partial<CanvasShapeModel>, [number, number][], [number, number][]]>([
    [
      { deviceCategory: "iphone", width: 450, height: 468 },
      [
        [117, 234],
        [113, 164],
        [336, 178],
      ],
      [
        [122, 234],
        [225, 50],
      ],
    ],
    [
      { deviceCategory: "ipadPro11", width: 546, height: 768 },
      [[20, 384]],
      [
        [30, 384],
        [273, 30],
      ],
    ],
    [
      { deviceCategory: "macbook", width: 640, height: 420 },
      [
        [30, 404],
        [320, 404],
      ],
      [
        [36, 20],
        [604, 368],
      ],
    ],
    [
      { deviceCategory: "android", width: 600, height: 470 },
      [[4, 235]],
      [
        [9, 235],
        [590, 235],
      ],
    ],
    [{ deviceCategory: "pixel9", width: 226, height: 482 }, [[2, 241]], [[12, 241]]],
    [{ deviceCategory: "androidTablet", width: 508, height: 782 }, [[10, 391]], [[20, 391]]],
  ])("%j", (fields, body, screen) => {
    // For this one category the green is set on the shape itself instead of coming from the
    // default argument.
    const context = drawn(
      fields.deviceCategory === "pixel9" ? { ...fields, deviceBodyColorData: BODY } : fields,
    );
    for (const [x, y] of body) expect(isBody(context, x, y), `body at ${x}, ${y}`).toBe(true);
    for (const [x, y] of screen) {
      // The body has a red channel below 120 and the empty screen is white, so red alone tells
      // them apart.
      expect(pixelAt(context, x, y)[0], `screen at ${x}, ${y}`).toBeGreaterThan(240);
    }
  });

  test("a screenshot covers the screen in its own proportions", () => {
    const fields = { width: 200, height: 400, deviceCategory: "invisible" } as const;
    // Covering takes the larger scale, 400 / 500 = 0.8 rather than 200 / 1000 = 0.2. The picture
    // becomes 800 by 400 and its colours meet at x = 100. Fitted inside instead, it would fill
    // only the rows from 150 to 250 and miss both points.
    const context = drawn({ ...fields, screenshotFileName: "screen.png" });
    expect(pixelAt(context, 95, 3)).toEqual(RED);
    expect(pixelAt(context, 105, 397)).toEqual(BLUE);
  });

  test("the camera of a generic phone can be hidden", () => {
    const fields = { deviceCategory: "android", width: 300, height: 470 } as const;
    // On the middle line of the box, at y = 4 + 10.164 + 4, about 18.2. The white screen shows
    // here once the camera is gone.
    const camera = [150, 4 + 0.022 * 462 + 4] as const;
    expect(pixelAt(drawn(fields), ...camera)[0]).toBeLessThan(30);
    expect(pixelAt(drawn({ ...fields, hideCameraCutout: true }), ...camera)[0]).toBeGreaterThan(
      240,
    );
  });

  test("an invisible device is its screenshot, rounded and outlined inside its box", () => {
    const context = drawn({
      deviceCategory: "invisible",
      width: 200,
      height: 200,
      borderRadius: 40,
      outlineWidth: 10,
      outlineColorData: CodableColor.make(0, 0, 1),
    });
    // The outline is drawn inside the box, so the ink ends exactly at its edges. It covers x from
    // 0 to 10, which makes 5 blue and 12 the white screen, while the rounding by 40 leaves the
    // corner at 3, 3 empty.
    expect(inkBounds(context)).toEqual({ left: 0, top: 0, right: 200, bottom: 200 });
    expect(pixelAt(context, 3, 3)[3]).toBe(0);
    expect(pixelAt(context, 5, 100)).toEqual(BLUE);
    expect(pixelAt(context, 12, 100)).toEqual(WHITE);
  });

  test("an outline wider than an invisible device fills its box, and no more", () => {
    // The surface is larger than the shape, so that paint outside the box would show in the
    // bounds. The usual helper would cut it off.
    const context = surface(200, 200);
    const shape = makeShape({
      type: "device",
      deviceCategory: "invisible",
      width: 50,
      height: 100,
      outlineWidth: 80,
      outlineColorData: CodableColor.make(0, 0, 1),
    });
    drawDevice(context, shape, loaded({ images }));
    expect(inkBounds(context)).toEqual({ left: 0, top: 0, right: 50, bottom: 100 });
    expect(pixelAt(context, 25, 10)).toEqual(BLUE);
  });
});

describe("frames of the catalog", () => {
  const frameOf = (category: "iphone", isLandscape: boolean) =>
    DeviceFrameCatalog.firstFrame(category, isLandscape)!;

  test("a frame picture lies over the screenshot, turned where it has to be", () => {
    const frame = frameOf("iphone", true);
    // Upright, the picture is yellow at its top; turned by 270 degrees its top lies at the left.
    const art = surface(40, 80);
    art.fillStyle = "#ff0";
    art.fillRect(0, 0, 40, 8);
    const size = { width: 276, height: 135 };
    const context = drawn(
      { ...size, deviceFrameId: frame.id, screenshotFileName: "screen.png" },
      { deviceFrames: { [frame.imageName!]: { source: art.canvas, width: 40, height: 80 } } },
    );
    expect(frame.landscapeRotationDegrees).toBe(270);
    expect(pixelAt(context, 10, 67)).toEqual([255, 255, 0, 255]);
    expect(pixelAt(context, 60, 67)).toEqual(RED);
    expect(pixelAt(context, 220, 67)).toEqual(BLUE);
    // Outside the screen there is only the picture.
    const { y } = DeviceFrameImageSpec.screenRect(frame.spec, size);
    expect(pixelAt(context, 138, y / 2 - 1)[3]).toBe(0);
  });

  test("a frame without its picture shows the screen alone", () => {
    const frame = frameOf("iphone", false);
    // No frame picture is supplied, so drawing stops after the screen. Its edge lies inside the
    // box, hence the ink starts to the right of 0.
    const context = drawn({ width: 135, height: 276, deviceFrameId: frame.id });
    expect(pixelAt(context, 67, 138)).toEqual(WHITE);
    expect(inkBounds(context).left).toBeGreaterThan(0);
  });

  test("a 3D frame is its snapshot once there is one, and a grey phone until then", async () => {
    const frame = DeviceFrameCatalog.allFrames.find(({ modelSpec }) => modelSpec)!;
    const requests: DeviceModelRequest[] = [];
    // The bitmap is made beforehand because drawing is synchronous and takes the snapshot directly
    // from the lookup.
    const blue = await createImageBitmap(pictureOf(10, 10, "#00f").source);
    const fields = {
      width: 225,
      height: 468,
      deviceFrameId: frame.id,
      screenshotFileName: "screen.png",
    };
    const snapshot = drawn(fields, {
      deviceModel: (request) => {
        requests.push(request);
        return blue;
      },
    });
    // So close to the corner, a phone drawn in code would be rounded away; the snapshot is
    // stretched over the whole box.
    expect(pixelAt(snapshot, 2, 2)).toEqual(BLUE);
    expect(requests[0]).toMatchObject({
      frameId: frame.id,
      isExport: false,
      pitch: frame.modelSpec!.defaultPitch,
      pixelSize: { height: 768 },
      screenshotFileName: "screen.png",
    });
    const flat = drawn(fields);
    // The green default body would give a red channel near 0, so a value around 145 also shows
    // that the default isn't used for this frame.
    expect(Math.abs(pixelAt(flat, 4, 234)[0]! - 145)).toBeLessThan(30);
  });
});
