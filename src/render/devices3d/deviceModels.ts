/**
 * The 3D devices of all projects: models are loaded ahead of a drawing, which then gets its picture
 * at once or draws the device flat.
 */
import { GLTFLoader } from "three/addons/loaders/GLTFLoader.js";
import type { DeviceModelSpec } from "#domain/deviceFrames/records.ts";
import { deviceModelUrl } from "#shared/resourceUrls.ts";
import { DeviceModel } from "./DeviceModel.ts";
import type { DeviceModelRequest } from "./DeviceModelRequest.ts";
import { DeviceModelSnapshot } from "./DeviceModelSnapshot.ts";
import { screenIdentity, screenTexture } from "./screenTextures.ts";
import { sharedRenderer } from "./sharedRenderer.ts";
import { cachedSnapshot, storeSnapshot } from "./snapshotCache.ts";

/** By resource name; failed ones stay, so that they aren't fetched again. */
const jobs = new Map<string, Promise<DeviceModel | undefined>>();
const loadedModels = new Map<string, DeviceModel>();

/** Loads a model once; a failure is logged and leaves its frames drawn flat. */
export function loadDeviceModel(spec: DeviceModelSpec): Promise<DeviceModel | undefined> {
  let job = jobs.get(spec.resourceName);
  if (!job) {
    job = loadModel(spec);
    jobs.set(spec.resourceName, job);
  }
  return job;
}

async function loadModel(spec: DeviceModelSpec): Promise<DeviceModel | undefined> {
  const { resourceName } = spec;
  try {
    const { scene } = await new GLTFLoader().loadAsync(deviceModelUrl(resourceName));
    const model = new DeviceModel(scene, spec);
    loadedModels.set(resourceName, model);
    return model;
  } catch (error) {
    console.warn(`Device model ${resourceName} could not be loaded`, error);
    return undefined;
  }
}

/** None while the model isn't loaded or nothing can be drawn in 3D. */
export function renderDeviceModel(request: DeviceModelRequest): OffscreenCanvas | undefined {
  const model = loadedModels.get(request.modelSpec.resourceName);
  const renderer = model && sharedRenderer();
  if (!renderer || renderer.getContext().isContextLost()) return undefined;

  const { screenshot } = request;
  const screenshotIdentity = screenshot && String(screenIdentity(screenshot));
  const key = DeviceModelSnapshot.cacheKey({ ...request, screenshotIdentity });
  const cached = cachedSnapshot(key);
  if (cached) return cached;
  if (request.isHurried) {
    const pixelSize = DeviceModelSnapshot.coarsePixelSize(request.pixelSize);
    return renderDeviceModel({ ...request, isHurried: false, pixelSize });
  }
  const texture = screenshot && screenTexture(renderer, screenshot);
  const snapshot = model.render(renderer, request, texture);
  storeSnapshot(key, snapshot);
  return snapshot;
}
