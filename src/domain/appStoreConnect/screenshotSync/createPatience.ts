import type { storeDelay } from "#domain/store/storeDelay.ts";

/** How long a sync awaits the store's verdicts on new screenshots. */
const SYNC_MS = 300_000;
/** Between the looks for one verdict: half a minute in all. */
const PAUSES_MS = [2000, 3000, 4000, 5000, 7000, 9000];

/** Waits a moment. False once no more time is to be spent. */
export type Patience = (signal?: AbortSignal) => Promise<boolean>;

/** The patience of a sync, which gives each verdict its own part. */
export function createPatience(sleep: typeof storeDelay): () => Patience {
  let leftOfSync = SYNC_MS;
  return () => {
    const pauses = PAUSES_MS.values();
    return async (signal) => {
      const pause = Math.min(pauses.next().value ?? 0, leftOfSync);
      if (pause === 0) return false;
      leftOfSync -= pause;
      await sleep(pause, signal);
      return true;
    };
  };
}

/** The patience of these pauses alone. */
export function createPauses(pausesMs: readonly number[], sleep: typeof storeDelay): Patience {
  const pauses = pausesMs.values();
  return async (signal) => {
    const { value: pause } = pauses.next();
    if (pause === undefined) return false;
    await sleep(pause, signal);
    return true;
  };
}
