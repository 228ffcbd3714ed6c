/*
 * Renders a real model in the browser and checks which pictures can be had afterwards: shared
 * ones, none for a missing model, and a good one after a failure. Each test waits for `load`
 * before it expects a picture from `get`, which itself starts from nothing. The model's address is
 * mocked, so one model file serves every name but "missing".
 */
import { expect, test, vi } from "vitest";
import deviceUrl from "#resources/device-models/Iphone_17_pro.glb?url";
import { deviceModelUrl } from "#shared/resourceUrls.ts";
import { modelRequest } from "#test/drawing/modelRequest.ts";
import { pictureOf, pixelAt, surface } from "#test/drawing/pixels.ts";
import { createModelSnapshots } from "./createModelSnapshots.ts";

vi.mock(import("#shared/resourceUrls.ts"), { spy: true });
vi.mocked(deviceModelUrl).mockImplementation((name) =>
  name === "missing" ? "/missing.glb" : deviceUrl,
);

const request = modelRequest("iphone16model-default-portrait");

/**
 * The colour doubles as identity, which keeps the red and the blue screen apart in the cache.
 */
async function showing(color: string) {
  const canvas = pictureOf(100, 200, color).source as HTMLCanvasElement;
  const address = canvas.toDataURL();
  return { identity: color, address, room: { width: 200, height: 200 } };
}

test("a pose with a picture is rendered once, whoever asks", async () => {
  const screens = { red: await showing("#f00"), blue: await showing("#00f") };
  const screenOf = (name: string) => screens[name as keyof typeof screens];
  const [one, other] = [createModelSnapshots(screenOf), createModelSnapshots(screenOf)];
  const red = { ...request, screenshotFileName: "red" };
  const blue = { ...request, screenshotFileName: "blue" };
  expect(one.get(red)).toBeUndefined();
  // Both loads start before either has ended. The second differs only in `shapeId`, which is not
  // part of the cache key, so both must end up with the very same bitmap.
  await Promise.all([one.load([red, blue]), other.load([{ ...red, shapeId: "B" }])]);
  expect(one.get(red)).toBeDefined();
  expect(other.get(red)).toBe(one.get(red));

  const context = surface(150, 300);
  for (const [shown, color] of [
    [red, [255, 0, 0, 255]],
    [blue, [0, 0, 255, 255]],
  ] as const) {
    context.drawImage(one.get(shown)!, 0, 0);
    expect(pixelAt(context, 75, 150)).toEqual(color);
  }
});

test("a load ends without a picture when there is no such model", async () => {
  const modelSpec = { ...request.modelSpec, resourceName: "missing" };
  const models = createModelSnapshots(() => undefined);
  // Also shows that `load` resolves in spite of the failure, as a rejection would fail the test
  // here.
  await models.load([{ ...request, modelSpec }]);
  expect(models.get({ ...request, modelSpec })).toBeUndefined();
});

test("a picture too large to be made leaves the model to the next ones", async () => {
  const models = createModelSnapshots(() => undefined);
  // The size is beyond what can be rendered, 3.6 thousand million pixels. The same pose at its
  // usual size must still succeed, so the failure may count against this picture alone.
  const huge = { ...request, yaw: 5, pixelSize: { width: 60_000, height: 60_000 } };
  await models.load([huge]);
  expect(models.get(huge)).toBeUndefined();
  await models.load([{ ...request, yaw: 5 }]);
  expect(models.get({ ...request, yaw: 5 })).toBeDefined();
});
