import { expect, test } from "vitest";
import { renderHook } from "vitest-browser-react";
import type { DeviceModelRequest } from "#render/devices3d/DeviceModelRequest.ts";
import type { RenderResources } from "#render/RenderResources.ts";
import { usePacedModels } from "./usePacedModels.ts";

const request = { pixelSize: { width: 300, height: 600 } } as DeviceModelRequest;

/** Draws a fine picture in that time and a coarse one at once; tells what it was asked for. */
function drawingIn(duration: number) {
  const asked: string[] = [];
  const deviceModel = ({ isHurried, pixelSize }: DeviceModelRequest) => {
    asked.push(isHurried ? "coarse" : "fine");
    const end = performance.now() + (isHurried ? 0 : duration);
    while (performance.now() < end);
    const picture = new OffscreenCanvas(0, 0);
    picture.width = isHurried ? pixelSize.width / 3 : pixelSize.width;
    return picture;
  };
  return { asked, resources: { deviceModel } as unknown as RenderResources };
}

test.each([
  ["slow", 50, ["fine", "coarse", "coarse"], 1],
  ["fast", 0, ["fine", "fine", "fine"], 0],
])("a device that is turned on a %s machine", async (_, duration, expected, refinements) => {
  const { asked, resources } = drawingIn(duration);
  const { result } = await renderHook(usePacedModels);
  const { deviceModel } = result.current.paced(resources);
  for (let turn = 0; turn < 3; turn++) deviceModel(request);
  expect(asked).toEqual(expected);
  await new Promise((resolve) => setTimeout(resolve, 600));
  expect(result.current.refinements).toBe(refinements);
  // The pause is over, so the drawing that follows is a fine one again.
  deviceModel(request);
  expect(asked.at(-1)).toBe("fine");
});
