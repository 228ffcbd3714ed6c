import { storeMap } from "#domain/store/storeMap.ts";
import type { ASCScreenshotSetSyncResult } from "./ASCScreenshotSetSyncResult.ts";
import { ASCScreenshotSyncError } from "./ASCScreenshotSyncError.ts";
import type { SetChanges } from "./createApplyRun.ts";
import type { SyncContext } from "./SyncContext.ts";

/** Half a minute in all. */
const PAUSES_MS = [500, 1000, 2000, 4000, 8000, 15_000];

/** A set as it was last seen. */
export interface WrittenSet {
  readonly result: ASCScreenshotSetSyncResult;
  readonly changes: SetChanges;
  /** Looks at it again. */
  readonly look: () => Promise<ASCScreenshotSetSyncResult>;
}

/**
 * The store takes every picture, and refuses some once it has worked on them. The sets are looked at
 * until it has, but not for ever: a picture that takes long is left to it. Gives what became of the
 * sets that it still worked on, by set.
 */
export async function settleDeliveries(
  { sleep, log }: SyncContext,
  written: readonly WrittenSet[],
  signal?: AbortSignal,
): Promise<ReadonlyMap<string, ASCScreenshotSetSyncResult | ASCScreenshotSyncError>> {
  const outcomes = new Map<string, ASCScreenshotSetSyncResult | ASCScreenshotSyncError>();
  const isWorkedOn = ({ result }: WrittenSet): boolean => {
    const last = outcomes.get(result.id) ?? result;
    return !(last instanceof ASCScreenshotSyncError) && last.nonCompleteAssets.length > 0;
  };
  try {
    for (const pause of PAUSES_MS) {
      const waiting = written.filter(isWorkedOn);
      if (waiting.length === 0) break;
      await sleep(pause, signal);
      await storeMap(waiting, async ({ look, result }) => {
        const outcome = await look().catch((error: unknown) => {
          if (error instanceof ASCScreenshotSyncError) return error;
          throw error;
        });
        outcomes.set(result.id, outcome);
      });
    }
  } catch (error) {
    // The screenshots are there, whatever the store says of them later.
    log("Deliveries not awaited", {}, error);
  }
  return outcomes;
}
