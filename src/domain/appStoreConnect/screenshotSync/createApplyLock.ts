import { unlessAborted } from "#domain/core/unlessAborted.ts";
import { ASCScreenshotSyncError } from "./ASCScreenshotSyncError.ts";

export type ApplyLock = ReturnType<typeof createApplyLock>;

/** Lets one apply write at a time. */
export function createApplyLock() {
  let running:
    | { readonly signal: AbortSignal | undefined; readonly end: Promise<void> }
    | undefined;

  /** Whoever cancelled an apply goes on at once, while that still settles what it has begun. */
  async function cancelledEnded(signal?: AbortSignal): Promise<void> {
    while (running?.signal?.aborted) await unlessAborted(running.end, signal);
  }

  async function holding<T>(signal: AbortSignal | undefined, apply: () => Promise<T>): Promise<T> {
    await cancelledEnded(signal);
    if (running) throw ASCScreenshotSyncError.applyInProgress();
    const applying = apply().finally(() => {
      running = undefined;
    });
    const end = applying.then(
      () => {},
      () => {},
    );
    running = { signal, end };
    return await applying;
  }

  return { cancelledEnded, holding };
}
