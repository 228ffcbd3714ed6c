import type { storeDelay } from "#domain/store/storeDelay.ts";

/** How long the store's verdict on new screenshots is awaited: for one set, and for all of a sync. */
const SET_MS = 30_000;
const SYNC_MS = 300_000;
const PAUSE_MS = 1000;

/** Waits a moment. False once no more time is to be spent. */
export type Patience = (signal?: AbortSignal) => Promise<boolean>;

/** The patience of a sync, which gives each set its own part. */
export function createPatience(sleep: typeof storeDelay): () => Patience {
  let leftOfSync = SYNC_MS;
  return () => {
    let left = SET_MS;
    return async (signal) => {
      if (left === 0 || leftOfSync === 0) return false;
      left -= PAUSE_MS;
      leftOfSync -= PAUSE_MS;
      await sleep(PAUSE_MS, signal);
      return true;
    };
  };
}
