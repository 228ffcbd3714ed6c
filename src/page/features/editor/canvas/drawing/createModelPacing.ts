import type { DeviceModelRequest } from "#render/devices3d/DeviceModelRequest.ts";
import { DeviceModelSnapshot } from "#render/devices3d/DeviceModelSnapshot.ts";
import { renderingTime } from "#render/devices3d/orderSnapshot.ts";
import type { RenderResources } from "#render/RenderResources.ts";
import { emptyRequests } from "#render/resources/ResourceRequests.ts";

/** Pictures of a 3D device that take longer can't follow the pointer. */
const SLOW_MS = 50;
/** How long after its last turn a device gets a fine picture, where that takes long. */
const PAUSE_MS = 300;

/** A device of the screenshot. */
interface Device {
  /** The last picture, which stands in until the wanted one is there. */
  shown?: { readonly request: DeviceModelRequest; readonly picture: ImageBitmap };
  /** The newest request whose picture isn't there. */
  wanted?: DeviceModelRequest | undefined;
  isRendering?: boolean;
  pause?: ReturnType<typeof setTimeout>;
}

/**
 * Lets 3D devices follow a drag however long a picture of them takes: the last one stands in, and
 * of the poses that went by meanwhile only the newest is rendered.
 *
 * @param onPicture a better picture of a device is there
 */
export function createModelPacing(onPicture: () => void) {
  /** The devices by the ids of their shapes. */
  const devices = new Map<string, Device>();
  let isStopped = false;

  async function render(
    resources: RenderResources,
    device: Device,
    request: DeviceModelRequest,
  ): Promise<void> {
    const { screenshotFileName } = request;
    // Whole pictures are let go of after a while: the device would get an empty screen.
    const images = new Set(screenshotFileName === undefined ? [] : [screenshotFileName]);
    await resources.load({ ...emptyRequests(), images, deviceModels: new Set([request]) });
    const picture = resources.deviceModel(request);
    if (picture) device.shown = { request, picture };
  }

  async function follow(resources: RenderResources, device: Device): Promise<void> {
    const request = device.wanted;
    if (!request || device.isRendering || isStopped) return;
    const isCoarse = isSlow(request) && isTurned(device.shown?.request, request);
    const before = device.shown;
    device.isRendering = true;
    await render(resources, device, isCoarse ? coarse(request) : request);
    device.isRendering = false;
    if (isStopped) return;
    if (device.wanted !== request) {
      void follow(resources, device);
    } else if (isCoarse) {
      device.pause = setTimeout(() => void follow(resources, device), PAUSE_MS);
    } else {
      device.wanted = undefined;
    }
    if (device.shown !== before) onPicture();
  }

  function want(resources: RenderResources, device: Device, request: DeviceModelRequest): void {
    if (device.wanted && isSame(device.wanted, request)) return;
    device.wanted = request;
    clearTimeout(device.pause);
    void follow(resources, device);
  }

  /** Waits for the pictures of those devices only that have none yet. */
  async function load(
    resources: RenderResources,
    requests: Parameters<RenderResources["load"]>[0],
  ): Promise<void> {
    const models = [...requests.deviceModels];
    const shapeIds = new Set(models.map(({ shapeId }) => shapeId));
    for (const shapeId of devices.keys()) if (!shapeIds.has(shapeId)) devices.delete(shapeId);
    const first = models.filter(
      (request) => !devices.get(request.shapeId)?.shown && !resources.deviceModel(request),
    );
    const rough = first.map((request) => (isSlow(request) ? coarse(request) : request));
    await resources.load({ ...requests, deviceModels: new Set(rough) });
    for (const request of rough) {
      const picture = resources.deviceModel(request);
      if (picture) devices.set(request.shapeId, { shown: { request, picture } });
    }
  }

  function deviceModel(
    resources: RenderResources,
    request: DeviceModelRequest,
  ): ImageBitmap | undefined {
    const device = devices.get(request.shapeId) ?? {};
    devices.set(request.shapeId, device);
    const picture = resources.deviceModel(request);
    if (picture) {
      device.shown = { request, picture };
      device.wanted = undefined;
    } else if (!device.shown || !isSame(device.shown.request, request)) {
      want(resources, device, request);
    }
    return device.shown?.picture;
  }

  return {
    /** The same resources, with 3D devices that keep up. */
    paced: (resources: RenderResources): RenderResources => ({
      ...resources,
      load: (requests) => load(resources, requests),
      deviceModel: (request) => deviceModel(resources, request),
    }),
    /** Pictures come until the answer is called. */
    start(): () => void {
      isStopped = false;
      return () => {
        isStopped = true;
        for (const { pause } of devices.values()) clearTimeout(pause);
      };
    },
  };
}

function isSlow({ pixelSize }: DeviceModelRequest): boolean {
  return renderingTime(pixelSize) > SLOW_MS;
}

function coarse(request: DeviceModelRequest): DeviceModelRequest {
  return { ...request, pixelSize: DeviceModelSnapshot.coarsePixelSize(request.pixelSize) };
}

function isSame(one: DeviceModelRequest, other: DeviceModelRequest): boolean {
  return lookOf(one) === lookOf(other);
}

/** Whether the device shows the same picture as before in another pose or light. */
function isTurned(before: DeviceModelRequest | undefined, request: DeviceModelRequest): boolean {
  return (
    before !== undefined &&
    before.screenshotFileName === request.screenshotFileName &&
    !isSame({ ...before, pixelSize: request.pixelSize }, request)
  );
}

function lookOf(request: DeviceModelRequest): string {
  return DeviceModelSnapshot.cacheKey({
    ...request,
    screenshotIdentity: request.screenshotFileName,
  });
}
