/*
 * Checks how createModelPacing spreads the slow rendering of 3D devices: a coarse picture first,
 * the fine one once the device rests. canvasWithDevice gives it resources that take 100 ms for
 * each picture not yet there and keep it under its name. A test loads and draws a yaw, moves the
 * fake clock on and compares names; since the clock stands still otherwise, pictures come only
 * when a test lets time pass.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import type { DeviceModelRequest } from "#render/devices3d/DeviceModelRequest.ts";
import { emptyRequests } from "#render/resources/ResourceRequests.ts";
import { loaded } from "#test/drawing/resources.ts";
import { createModelPacing } from "./createModelPacing.ts";

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

const RENDERING_MS = 100;

const SCREENSHOT = "screen.png";

/** A canvas whose 3D pictures take their time. Pictures are named after yaw and quality. */
function canvasWithDevice() {
  const rendered = new Map<string, ImageBitmap>();
  // The tests ask for a height of 600, so anything smaller must be a coarse request made by the
  // pacing.
  const nameOf = ({ yaw, pixelSize }: DeviceModelRequest) =>
    `${yaw} ${pixelSize.height < 600 ? "coarse" : "fine"}`;
  const onPicture = vi.fn<() => void>();
  const pacing = createModelPacing(onPicture);
  const resources = pacing.paced({
    ...loaded({ deviceModel: (request) => rendered.get(nameOf(request)) }),
    async load({ images, deviceModels }) {
      for (const request of deviceModels) {
        // A picture that is already there takes no time, so only new ones delay a load.
        if (rendered.has(nameOf(request))) continue;
        await new Promise((resolve) => setTimeout(resolve, RENDERING_MS));
        // The device's screen needs its screenshot in the same request. If the pacing passed on
        // the model alone, the picture would get this other name and the comparisons would fail.
        const name = images.has(SCREENSHOT) ? nameOf(request) : "empty screen";
        rendered.set(nameOf(request), name as unknown as ImageBitmap);
      }
    },
  });
  const requestAt = (yaw: number) =>
    ({
      shapeId: "A",
      screenshotFileName: SCREENSHOT,
      pixelSize: { width: 300, height: 600 },
      yaw,
      material: {},
      lighting: {},
      bodyColor: {},
    }) as DeviceModelRequest;
  return {
    onPicture,
    rendered,
    stop: pacing.start(),
    load: (yaw: number) => {
      const requests = { ...emptyRequests(), images: new Set([SCREENSHOT]) };
      return resources.load({ ...requests, deviceModels: new Set([requestAt(yaw)]) });
    },
    draw: (yaw: number) => resources.deviceModel(requestAt(yaw)),
  };
}

test("a device shows a coarse picture first, and keeps it until the fine one is there", async () => {
  const { load, draw, onPicture } = canvasWithDevice();
  const loading = load(0);
  // The clock has to move before the load is awaited, or the await would never end.
  await vi.advanceTimersByTimeAsync(RENDERING_MS);
  await loading;
  expect(draw(0)).toBe("0 coarse");
  await vi.advanceTimersByTimeAsync(RENDERING_MS);
  expect(onPicture).toHaveBeenCalledOnce();
  expect(draw(0)).toBe("0 fine");
  // Once the fine picture is there, nothing more is rendered or announced, however long the device
  // rests.
  await vi.advanceTimersByTimeAsync(5000);
  expect(onPicture).toHaveBeenCalledOnce();
});

test("a device that is turned never waits, skips what it has passed, and ends fine", async () => {
  const { load, draw, rendered, stop } = canvasWithDevice();
  const loading = load(0);
  await vi.advanceTimersByTimeAsync(RENDERING_MS);
  await loading;
  draw(0);
  await vi.advanceTimersByTimeAsync(RENDERING_MS);
  for (let yaw = 1; yaw <= 30; yaw++) {
    // A load that waited would hold up the drag.
    const isReady = vi.fn<() => void>();
    void load(yaw).then(isReady);
    // This runs pending promises without letting time pass, so the load has to end before a
    // picture of this yaw can be rendered, and draw must fall back on an earlier one.
    await vi.advanceTimersByTimeAsync(0);
    expect(isReady).toHaveBeenCalled();
    expect(draw(yaw)).toBeDefined();
    await vi.advanceTimersByTimeAsync(20);
  }
  await vi.advanceTimersByTimeAsync(1000);
  expect(draw(30)).toBe("30 fine");
  // The map keeps the order of rendering. Two pictures of yaw 0, about six during the turn and two
  // of yaw 30 make about ten; one for each step would be over thirty.
  const names = [...rendered.keys()];
  expect(names.filter((name) => name.endsWith("fine"))).toEqual(["0 fine", "30 fine"]);
  // 600 ms of turning, a picture each 100 ms.
  expect(names.length).toBeLessThan(12);
  stop();
});
