import { deviceModelUrl } from "#shared/resourceUrls.ts";
import type { DeviceModelRequest } from "./DeviceModelRequest.ts";
import { DeviceModelSnapshot } from "./DeviceModelSnapshot.ts";
import type { ScreenPicture } from "./ModelJob.ts";
import { orderSnapshot } from "./orderSnapshot.ts";
import { cachedSnapshot } from "./snapshotCache.ts";

/** A drawing begins as soon as its load has ended, while a few others may run. */
const KEPT_LOADS = 12;

/** The pictures of a project's 3D devices; `screenOf` finds the screenshot that one shows. */
export function createModelSnapshots(screenOf: (fileName: string) => ScreenPicture | undefined) {
  /** What the last loads were for stays until it is drawn, however much others bring in. */
  const loads: ReadonlyMap<string, ImageBitmap | undefined>[] = [];

  const screenFor = ({ screenshotFileName }: DeviceModelRequest): ScreenPicture | undefined =>
    screenshotFileName === undefined ? undefined : screenOf(screenshotFileName);
  const keyOf = (request: DeviceModelRequest): string =>
    DeviceModelSnapshot.cacheKey({ ...request, screenshotIdentity: screenFor(request)?.identity });

  async function loadOne(request: DeviceModelRequest) {
    const key = keyOf(request);
    const modelUrl = deviceModelUrl(request.modelSpec.resourceName);
    const modelAddress = new URL(modelUrl, location.href).href;
    const job = { request, modelAddress, screen: screenFor(request) };
    return [key, await orderSnapshot(key, job)] as const;
  }

  return {
    async load(requests: Iterable<DeviceModelRequest>): Promise<void> {
      const loaded = new Map(await Promise.all(Array.from(requests, loadOne)));
      if (loaded.size === 0) return;
      loads.push(loaded);
      if (loads.length > KEPT_LOADS) loads.shift();
    },

    get(request: DeviceModelRequest): ImageBitmap | undefined {
      const key = keyOf(request);
      return cachedSnapshot(key) ?? loads.find((load) => load.has(key))?.get(key);
    },
  };
}
