/** The 3D devices of all projects, for the worker that renders them. */
import type { WebGLRenderer } from "three";
import { GLTFLoader } from "three/addons/loaders/GLTFLoader.js";
import { fetchFile } from "../resources/fetchFile.ts";
import { DeviceModel } from "./DeviceModel.ts";
import type { ModelJob } from "./ModelJob.ts";
import { screenTexture } from "./screenTextures.ts";
import { sharedRenderer } from "./sharedRenderer.ts";

/** The models by resource name; failed ones stay, so that they aren't fetched again. */
const jobs = new Map<string, Promise<DeviceModel | undefined>>();

/** Loads a model once; a failure is logged and leaves its frames drawn flat. */
function loadDeviceModel(job: ModelJob): Promise<DeviceModel | undefined> {
  const { resourceName } = job.request.modelSpec;
  const model = jobs.get(resourceName) ?? loadModel(job);
  jobs.set(resourceName, model);
  return model;
}

async function loadModel({ request, modelAddress }: ModelJob): Promise<DeviceModel | undefined> {
  const { modelSpec } = request;
  try {
    const { blob } = await fetchFile(modelAddress);
    const { scene } = await new GLTFLoader().parseAsync(await blob.arrayBuffer(), "");
    return new DeviceModel(scene, modelSpec);
  } catch (error) {
    console.warn(`Device model ${modelSpec.resourceName} could not be loaded`, error);
    return undefined;
  }
}

export interface RenderedModel {
  readonly picture: ImageBitmap;
  /** Milliseconds that the rendering itself took. */
  readonly duration: number;
}

/** None when the model can't be loaded, or when nothing can be drawn in 3D. */
export async function renderDeviceModel(job: ModelJob): Promise<RenderedModel | undefined> {
  const renderer = sharedRenderer();
  if (!renderer || isLost(renderer)) return undefined;
  const [model, screenshot] = await Promise.all([
    loadDeviceModel(job),
    job.screen && screenTexture(renderer, job.screen),
  ]);
  if (!model || isLost(renderer)) return undefined;
  const start = performance.now();
  const picture = await model.render(renderer, job.request, screenshot);
  const duration = performance.now() - start;
  // What was drawn while the driver stopped is empty.
  return isLost(renderer) ? undefined : { picture, duration };
}

function isLost(renderer: WebGLRenderer): boolean {
  return renderer.getContext().isContextLost();
}
