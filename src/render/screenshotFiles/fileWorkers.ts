import { clamp } from "#domain/core/numbers.ts";
import { unlessAborted } from "#domain/core/unlessAborted.ts";
import { declaredFaces } from "../fonts/declaredFaces.ts";
import { createWorkerPool } from "../workerPool.ts";
import type { ScreenshotJob, ScreenshotMade, SharedFaces } from "./ScreenshotJob.ts";

/** The page and the host need a core, too; each worker holds some 100 MB. */
const WORKERS = clamp(navigator.hardwareConcurrency - 1, 2, 8);

/** How many files to ask for at a time: no worker waits while a finished file is written. */
export const FILES_AT_ONCE = WORKERS + 2;

const REST_MS = 30_000;

const run = createWorkerPool(WORKERS, startWorker, { restMs: REST_MS });

/**
 * @param signal ends the wait for it at once; a worker finishes only what it has begun
 */
export function runJob(
  job: ScreenshotJob,
  transfer: Transferable[],
  signal?: AbortSignal,
): Promise<ScreenshotMade> {
  return unlessAborted(run(job, transfer, signal) as Promise<ScreenshotMade>, signal);
}

function startWorker(): Worker {
  const worker = new Worker(new URL("./screenshotFile.worker.ts", import.meta.url), {
    type: "module",
  });
  worker.postMessage(declaredFaces() satisfies SharedFaces, []);
  return worker;
}
