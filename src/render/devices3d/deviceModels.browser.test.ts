/*
 * Renders real device models through `renderDeviceModel` in a browser and judges the result by its
 * pixels. `jobFor` turns a catalogue frame and some changes into a job, `draw` renders it and
 * copies the picture to a readable surface, and small helpers sample colours or count covered
 * pixels there. The renderer and the loaded models are shared by the tests, so a model is loaded
 * once for each resource name, and a test that needs another outcome for a model gives it a name
 * of its own.
 */
import { afterEach, describe, expect, test, vi } from "vitest";
import deviceAUrl from "#resources/device-models/Iphone_17_pro.glb?url";
import deviceBUrl from "#resources/device-models/iphone_17_pro_max.glb?url";
import { modelRequest } from "#test/drawing/modelRequest.ts";
import { inkBounds, pixelAt, surface } from "#test/drawing/pixels.ts";
import { DeviceFrameCatalog } from "#domain/deviceFrames/DeviceFrameCatalog.ts";
import type { DrawingContext } from "#render/DrawingContext.ts";
import { renderDeviceModel } from "./deviceModels.ts";
import type { DeviceModelRequest } from "./DeviceModelRequest.ts";
import type { ModelJob } from "./ModelJob.ts";
import { sharedRenderer } from "./sharedRenderer.ts";

/**
 * "turned" is the same file under a second name. Models are kept by resource name together with
 * the spec they were built from, so a changed spec under the first name could meet a model that
 * was built earlier.
 */
const FILES: Readonly<Record<string, string>> = {
  Iphone_17_pro: deviceAUrl,
  iphone_17_pro_max: deviceBUrl,
  turned: deviceAUrl,
};
const WIDTH = 300;
const HEIGHT = 600;
const DEVICE_A = "iphone16model-default";
const DEVICE_B = "iphone17promaxmodel-default";

// Spies are undone here even when a test fails before its end, so a silenced console doesn't reach
// the next test.
afterEach(() => vi.restoreAllMocks());

interface Changes extends Partial<DeviceModelRequest> {
  readonly screenshot?: OffscreenCanvas;
}

async function jobFor(
  frameId: string,
  { screenshot, ...changes }: Changes = {},
): Promise<ModelJob> {
  // Frames that lie on their side get 600 × 300 pixels, the others 300 × 600. A `pixelSize` among
  // the changes wins over both, as the changes are spread last.
  const { isLandscape } = DeviceFrameCatalog.frame(frameId)!;
  const pixelSize = isLandscape
    ? { width: HEIGHT, height: WIDTH }
    : { width: WIDTH, height: HEIGHT };
  const request = modelRequest(frameId, { isExport: true, pixelSize, ...changes });
  const address = screenshot && URL.createObjectURL(await screenshot.convertToBlob());
  // The object URL serves as identity too. It is new for each screenshot, so the texture cache
  // can't hand out the picture of an earlier test.
  return {
    request,
    modelAddress: FILES[request.modelSpec.resourceName] ?? "data:,missing",
    screen:
      address === undefined
        ? undefined
        : { identity: address, address, room: { width: 2000, height: 2000 } },
  };
}

/** The picture, copied to a surface whose pixels a test can read. */
async function draw(frameId: string, changes: Changes = {}) {
  const job = await jobFor(frameId, changes);
  const { width, height } = job.request.pixelSize;
  const context = surface(width, height);
  // A job that yields no picture fails right here, when undefined is taken apart.
  const { picture } = (await renderDeviceModel(job))!;
  expect([picture.width, picture.height]).toEqual([width, height]);
  context.drawImage(picture, 0, 0);
  return context;
}

/** Red and green above, blue and white below, within a black border of a tenth of the width. */
function quarters(width: number, height: number): OffscreenCanvas {
  const context = new OffscreenCanvas(width, height).getContext("2d")!;
  const border = width / 10;
  context.fillRect(0, 0, width, height);
  for (const [color, x, y] of [
    ["#f00", 0, 0],
    ["#0f0", 1, 0],
    ["#00f", 0, 1],
    ["#fff", 1, 1],
  ] as const) {
    context.fillStyle = color;
    // For 300 × 652 the border is 30, so each quarter is 120 × 296 and the second column starts at
    // 30 + 120 = 150. The four meet in the middle without a gap.
    const [w, h] = [width / 2 - border, height / 2 - border];
    context.fillRect(border + x * w, border + y * h, w, h);
  }
  return context.canvas;
}

/**
 * Compared exactly, without tolerance: the screen's material is neither lit nor tone mapped, so a
 * screenshot's colours have to arrive unchanged.
 */
const RED = [255, 0, 0, 255];
const GREEN = [0, 255, 0, 255];
const BLUE = [0, 0, 255, 255];
const WHITE = [255, 255, 255, 255];

/** The colours in the middle of the four quarters, row by row. */
function quartersOf(context: DrawingContext): number[][] {
  // On 300 × 600 pixels the first point is (105, 210). All four keep clear of the seams in the
  // middle, where colours blend.
  const { width, height } = context.canvas;
  return [
    [0.35, 0.35],
    [0.65, 0.35],
    [0.35, 0.65],
    [0.65, 0.65],
  ].map(([x, y]) => pixelAt(context, width * x!, height * y!));
}

describe.each([DEVICE_A, DEVICE_B])("the screen of %s", (device) => {
  test("shows the whole picture, as wide a border on every side", async () => {
    const context = await draw(`${device}-portrait`, { screenshot: quarters(300, 652) });
    expect(quartersOf(context)).toEqual([RED, GREEN, BLUE, WHITE]);

    // The brightest of the three channels decides, so red, green and blue count as much as white,
    // while the black border does not.
    const colored = (x: number, y: number) => Math.max(...pixelAt(context, x, y).slice(0, 3)) > 128;
    const { left, right, top, bottom } = inkBounds(context);
    // Each scan starts 12 or 13 pixels inside the outline and walks inwards to the first coloured
    // pixel. The lines at 0.4 of the height and 0.3 of the width stay off the seams between the
    // quarters. A picture that is shifted, cropped or stretched gives unequal counts.
    const borders = [
      countUntil((step) => colored(left + 12 + step, HEIGHT * 0.4)),
      countUntil((step) => colored(right - 13 - step, HEIGHT * 0.4)),
      countUntil((step) => colored(WIDTH * 0.3, top + 12 + step)),
      countUntil((step) => colored(WIDTH * 0.3, bottom - 13 - step)),
    ];
    expect(Math.max(...borders) - Math.min(...borders)).toBeLessThanOrEqual(2);
  });

  test("has its camera over the picture", async () => {
    const context = await draw(`${device}-portrait`);
    const { top, bottom } = inkBounds(context);
    // Without a screenshot the screen is white, so a dark pixel in the middle, about a twentieth
    // below the top, has to be the camera.
    const camera = top + (bottom - top) * 0.051;
    expect(Math.max(...pixelAt(context, WIDTH / 2, camera).slice(0, 3))).toBeLessThan(60);
  });

  test("shows a wide picture upright when the device lies on its side", async () => {
    // The picture is wide already, so the colours keep their order only if it isn't turned along
    // with the device.
    const context = await draw(`${device}-landscape`, { screenshot: quarters(652, 300) });
    expect(quartersOf(context)).toEqual([RED, GREEN, BLUE, WHITE]);
  });

  test("is white without a picture", async () => {
    const context = await draw(`${device}-portrait`);
    expect(quartersOf(context)).toEqual([WHITE, WHITE, WHITE, WHITE]);
  });

  test("leaves no crack around it through which one sees what is behind the device", async () => {
    // A slanting view opens up any gap between screen and body that a view from the front would
    // hide.
    const context = await draw(`${device}-portrait`, { pitch: -25, yaw: 40 });
    const { data } = context.getImageData(0, 0, WIDTH, HEIGHT);
    // The fourth byte of a pixel is its opacity. Anything less than fully opaque counts as a hole,
    // so even a faint crack is found.
    const isSolid = (x: number, y: number) => data[4 * (y * WIDTH + x) + 3] === 255;
    const columns = Array.from({ length: WIDTH }, (_, x) => x);
    const rows = Array.from({ length: HEIGHT }, (_, y) => y);
    const cracks = rows.flatMap((y) => {
      // In a row without solid pixels both ends are undefined and the slice takes in the whole
      // row. Above and below the device the later filters drop it again, since they ask for
      // something solid on both sides.
      const solid = columns.filter((x) => isSolid(x, y));
      return (
        columns
          .slice(solid[0], solid.at(-1))
          .filter((x) => !isSolid(x, y))
          // A slanting outline is soft for some pixels, with nothing of the device beyond them.
          .filter((x) => rows.slice(0, y).some((above) => isSolid(x, above)))
          .filter((x) => rows.slice(y).some((below) => isSolid(x, below)))
          .map((x) => [x, y])
      );
    });
    expect(cracks).toEqual([]);
  });
});

/**
 * The condition has to hold at some step, as nothing else ends the loop.
 */
function countUntil(isReached: (step: number) => boolean): number {
  let step = 0;
  while (!isReached(step)) step++;
  return step;
}

describe("the pose", () => {
  test("fills nine tenths of the picture and lies in its middle", async () => {
    const { left, right, top, bottom } = inkBounds(await draw(`${DEVICE_A}-portrait`));
    // A precision of -0.5 allows a difference of 10^0.5 / 2, about 1.6 pixels.
    expect((left + right) / 2).toBeCloseTo(WIDTH / 2, -0.5);
    expect((top + bottom) / 2).toBeCloseTo(HEIGHT / 2, -0.5);
    // Only the tighter direction reaches nine tenths, hence the larger of the two shares. A
    // precision of 1 accepts 0.85 to 0.95.
    expect(Math.max((right - left) / WIDTH, (bottom - top) / HEIGHT)).toBeCloseTo(0.9, 1);
  });

  test.each([
    [`${DEVICE_A}-portrait`, { pitch: 60, yaw: 30 }],
    [`${DEVICE_B}-landscape`, { yaw: -45 }],
  ])("never lets the near end of %s reach beyond the picture: %o", async (frameId, pose) => {
    const context = await draw(frameId, pose);
    // Location 0 is the top row or the left column.
    for (const edge of ["row", "column"] as const) {
      // Touched by a corner at most; a device cut off would cover much of the edge.
      expect(inkAcross(context, edge, 0)).toBeLessThan(20);
    }
  });

  test("leans a device after laying it on its side, and turns it before leaning", async () => {
    const leaning = await draw(`${DEVICE_A}-landscape`, { pitch: -40 });
    // The upper edge is farther away; left and right are alike.
    expect(inkAcross(leaning, "row", 0.3)).toBeLessThan(inkAcross(leaning, "row", 0.7) - 10);
    // A precision of -1 lets the two sides differ by less than 5 pixels.
    expect(inkAcross(leaning, "column", 0.2)).toBeCloseTo(inkAcross(leaning, "column", 0.8), -1);

    // This turn takes the right side away from the camera, so its column is shorter than the one
    // on the left.
    const turned = await draw(`${DEVICE_A}-portrait`, { yaw: 40 });
    expect(inkAcross(turned, "column", 0.65)).toBeLessThan(inkAcross(turned, "column", 0.35) - 10);

    // Turned all around first, a device that leans back shows its back leaning the same way.
    const back = await draw(`${DEVICE_A}-portrait`, { yaw: 180, pitch: -40 });
    // If the device leaned before it was turned, half a turn would reverse the lean and the upper
    // rows would be the wider ones.
    expect(inkAcross(back, "row", 0.3)).toBeLessThan(inkAcross(back, "row", 0.7) - 10);
  });

  test("starts from the turn that the model has by itself", async () => {
    const { modelSpec } = DeviceFrameCatalog.frame(`${DEVICE_A}-portrait`)!;
    // With half a turn of its own the model shows its back. The request's yaw of 1 has to add to
    // that; if it took its place, the white screen would face the camera.
    const turned = { ...modelSpec!, resourceName: "turned", baseYawDegrees: 180 };
    const context = await draw(`${DEVICE_A}-portrait`, { modelSpec: turned, yaw: 1 });
    expect(quartersOf(context)).not.toContainEqual(WHITE);
  });
});

/** How many pixels of a row or column are covered. */
function inkAcross(context: DrawingContext, direction: "row" | "column", location: number): number {
  const { width, height } = context.canvas;
  // Reads a strip one pixel thick. The location is a share of the side and has to stay below 1,
  // which would lie just outside the canvas.
  const { data } =
    direction === "row"
      ? context.getImageData(0, Math.round(height * location), width, 1)
      : context.getImageData(Math.round(width * location), 0, 1, height);
  // Every fourth byte is an opacity, so a row of 300 pixels gives 1200 bytes and a count of 300 at
  // most. Pixels at a soft edge count from just over half covered.
  return data.filter((value, index) => index % 4 === 3 && value > 128).length;
}

describe("the body", () => {
  const orange = { red: 1, green: 0.4, blue: 0, opacity: 1 };
  const fromBehind = { yaw: 180, bodyColor: orange };

  test.each(["matte", "glossy"] as const)("is %s in the colour asked for", async (finish) => {
    const context = await draw(`${DEVICE_A}-portrait`, { ...fromBehind, material: { finish } });
    // Light changes how bright the orange is, so the test asks for a ratio of green to red around
    // the 0.4 of the body colour, not for fixed values.
    const [red, green, blue] = pixelAt(context, WIDTH / 2, HEIGHT * 0.6);
    expect(red).toBeGreaterThan(120);
    expect(green! / red!).toBeGreaterThan(0.3);
    expect(green! / red!).toBeLessThan(0.6);
    expect(blue).toBe(0);
    // The cameras keep their own colour.
    const bounds = inkBounds(context);
    const [lensRed] = pixelAt(context, bounds.left + 45, bounds.top + 60);
    expect(lensRed).toBeLessThan(60);
  });

  test("is lit by the lamps of the request", async () => {
    const lit = { ...fromBehind, material: { finish: "matte" } } as const;
    const dark = { ambientIntensity: 0, keyIntensity: 0, rimIntensity: 0 };
    const bright = await draw(`${DEVICE_A}-portrait`, lit);
    const unlit = await draw(`${DEVICE_A}-portrait`, { ...lit, lighting: dark });
    expect(pixelAt(bright, WIDTH / 2, HEIGHT * 0.6)[0]).toBeGreaterThan(120);
    // Opaque black, not transparent: the device is still drawn, only no light falls on it.
    expect(pixelAt(unlit, WIDTH / 2, HEIGHT * 0.6)).toEqual([0, 0, 0, 255]);
  });
});

describe("a picture", () => {
  test("is not had while the 3D context is lost", async () => {
    const job = await jobFor(`${DEVICE_A}-portrait`, { screenshot: quarters(300, 652) });
    const renderer = sharedRenderer()!;
    // Loads the model and the screenshot while the context works, so the missing picture below can
    // only come from the loss.
    expect(await renderDeviceModel(job)).toBeDefined();
    const happens = (event: string) =>
      new Promise((resolve) =>
        renderer.domElement.addEventListener(event, resolve, { once: true }),
      );

    // Listening has to begin before the loss is forced, or the event could pass unheard.
    const lost = happens("webglcontextlost");
    renderer.forceContextLoss();
    // The context counts as lost at once, before its event arrives, and no picture may be had in
    // between either.
    expect(await renderDeviceModel(job)).toBeUndefined();
    await lost;
    // The browser lets it be restored only once the event is over.
    await new Promise((resolve) => setTimeout(resolve));
    const restored = happens("webglcontextrestored");
    renderer.forceContextRestore();
    await restored;
    const context = surface(WIDTH, HEIGHT);
    // Model and screenshot come from their caches here, so this also shows that both can be drawn
    // again in the restored context.
    context.drawImage((await renderDeviceModel(job))!.picture, 0, 0);
    expect(quartersOf(context)).toEqual([RED, GREEN, BLUE, WHITE]);
  });

  test("is not had of a model that failed to load, which is logged and not tried again", async () => {
    const warn = vi.spyOn(console, "warn").mockImplementation(() => {});
    const job = await jobFor(`${DEVICE_A}-portrait`);
    const modelSpec = { ...job.request.modelSpec, resourceName: "missing" };
    const missing = { ...job, request: { ...job.request, modelSpec }, modelAddress: "data:,none" };
    expect(await renderDeviceModel(missing)).toBeUndefined();
    // The address would work now, yet the failure is remembered under the resource name, so
    // nothing is fetched and no second warning appears.
    expect(await renderDeviceModel({ ...missing, modelAddress: deviceAUrl })).toBeUndefined();
    expect(warn.mock.calls.map(([message]) => message)).toEqual([
      "Device model missing could not be loaded",
    ]);
  });
});
