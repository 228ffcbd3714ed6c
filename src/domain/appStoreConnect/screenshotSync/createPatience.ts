import type { storeDelay } from "#domain/store/storeDelay.ts";

/** How long the store's verdict on new screenshots is awaited: for one set, and for all of a sync. */
const SET_MS = 30_000;
const SYNC_MS = 300_000;
const FIRST_PAUSE_MS = 250;
const LONGEST_PAUSE_MS = 2000;

/** Waits a moment. False once no more time is to be spent. */
export type Patience = (signal?: AbortSignal) => Promise<boolean>;

/** The patience of a sync, which gives each set its own part. */
export function createPatience(sleep: typeof storeDelay): () => Patience {
  let leftOfSync = SYNC_MS;
  return () => {
    let left = SET_MS;
    let pause = FIRST_PAUSE_MS;
    return async (signal) => {
      const ms = Math.min(pause, left, leftOfSync);
      if (ms === 0) return false;
      pause = Math.min(2 * pause, LONGEST_PAUSE_MS);
      left -= ms;
      leftOfSync -= ms;
      await sleep(ms, signal);
      return true;
    };
  };
}
