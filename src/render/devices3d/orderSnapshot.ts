/** The page's side of the worker that renders 3D devices. */
import type { Size } from "#domain/core/geometry.ts";
import type { ModelJob, ModelReply } from "./ModelJob.ts";
import { cachedSnapshot, storeSnapshot } from "./snapshotCache.ts";

interface Order {
  readonly key: string;
  readonly job: ModelJob;
  readonly snapshot: Promise<ImageBitmap | undefined>;
  readonly deliver: (snapshot: ImageBitmap | undefined) => void;
}

/** The orders by cache key: those that wait and the one being rendered. */
const orders = new Map<string, Order>();
let running: Order | undefined;
let worker: Worker | undefined;
/** Whether the graphics driver has stopped: nothing can be rendered until it is back. */
let isLost = false;
/** Milliseconds for each pixel of the last picture. */
let pace = Infinity;
/** Names of models that can't be drawn in 3D, or not here. */
const flatModels = new Set<string>();
const onReturn = new Set<() => void>();

/**
 * The snapshot with this key, rendered once whoever asks. Undefined when it can't be: the device is
 * then drawn flat.
 */
export function orderSnapshot(key: string, job: ModelJob): Promise<ImageBitmap | undefined> {
  const known = orders.get(key)?.snapshot;
  if (known) return known;
  const cached = cachedSnapshot(key);
  if (cached || isLost || flatModels.has(job.request.modelSpec.resourceName)) {
    return Promise.resolve(cached);
  }
  const { promise: snapshot, resolve: deliver } = Promise.withResolvers<ImageBitmap | undefined>();
  orders.set(key, { key, job, snapshot, deliver });
  renderNext();
  return snapshot;
}

/** Calls back when 3D drawing is possible again after the graphics driver had stopped. */
export function onSnapshotsReturn(listener: () => void): () => void {
  onReturn.add(listener);
  return () => onReturn.delete(listener);
}

/** How many milliseconds a picture of that size takes, by the last one; unknown ones take forever. */
export function renderingTime(size: Size): number {
  return areaOf(size) * pace;
}

function areaOf({ width, height }: Size): number {
  return width * height;
}

function renderNext(): void {
  if (running || orders.size === 0) return;
  // Small ones follow a drag on the canvas, large ones are for files, which have more time.
  running = [...orders.values()].reduce((first, order) =>
    areaOf(order.job.request.pixelSize) < areaOf(first.job.request.pixelSize) ? order : first,
  );
  worker ??= startWorker();
  worker.postMessage(running.job, []);
}

function startWorker(): Worker {
  const started = new Worker(new URL("./deviceModels.worker.ts", import.meta.url), {
    type: "module",
  });
  started.onmessage = ({ data }: MessageEvent<ModelReply>) => {
    const isBack = isLost && !data.isLost;
    isLost = data.isLost;
    if (data.picture && data.duration) pace = data.duration / areaOf(data.picture);
    if (data.isAnswer) answer(data);
    if (isBack) for (const listener of onReturn) listener();
  };
  // It couldn't start: whatever happens in a job is part of the answer.
  started.onerror = ({ message }) => {
    console.warn("3D devices can't be rendered and will draw flat", message);
    isLost = true;
    for (const { deliver } of orders.values()) deliver(undefined);
    orders.clear();
  };
  return started;
}

function answer({ picture: snapshot, isAccident }: ModelReply): void {
  if (!running) return;
  const { key, job, deliver } = running;
  running = undefined;
  orders.delete(key);
  if (snapshot) storeSnapshot(key, snapshot);
  else if (!isLost && !isAccident) flatModels.add(job.request.modelSpec.resourceName);
  deliver(snapshot);
  renderNext();
}
