import { storeMap } from "#domain/store/storeMap.ts";
import type { ASCScreenshotSetSyncResult } from "./ASCScreenshotSetSyncResult.ts";
import { ASCScreenshotSyncError } from "./ASCScreenshotSyncError.ts";
import type { SetChanges } from "./createApplyRun.ts";
import type { SyncContext } from "./SyncContext.ts";

/** Half a minute in all. */
const PAUSES_MS = [500, 1000, 2000, 4000, 8000, 15_000];

/** A set as it was when its writing ended. */
export interface WrittenSet {
  readonly result: ASCScreenshotSetSyncResult;
  readonly changes: SetChanges;
  /** Looks at it again. */
  readonly look: () => Promise<ASCScreenshotSetSyncResult>;
}

/** What became of a set, or why the store refused it. */
type Outcome = ASCScreenshotSetSyncResult | ASCScreenshotSyncError;

export type Deliveries = ReturnType<typeof createDeliveries>;

/**
 * The sets that a sync has written. The store takes every picture, and refuses some once it has worked
 * on them: a set counts as it was last seen.
 */
export function createDeliveries({ sleep, log }: SyncContext, signal?: AbortSignal) {
  const outcomes = new Map<WrittenSet, Outcome>();

  /** The sets on which the store still works, as far as is known. */
  const undecided = (): WrittenSet[] =>
    [...outcomes].flatMap(([set, outcome]) => {
      const isDecided =
        outcome instanceof ASCScreenshotSyncError || outcome.nonCompleteAssets.length === 0;
      return isDecided ? [] : set;
    });

  async function look(sets: readonly WrittenSet[]): Promise<void> {
    await storeMap(sets, async (set) => {
      const outcome = await set.look().catch((error: unknown) => {
        if (error instanceof ASCScreenshotSyncError) return error;
        throw error;
      });
      outcomes.set(set, outcome);
    });
  }

  return {
    outcomes: outcomes as ReadonlyMap<WrittenSet, Outcome>,
    add: (set: WrittenSet): void => void outcomes.set(set, set.result),
    /**
     * Throws once the store has refused a picture of any of the sets. It works on them about in their
     * order, so the first two tell it: to ask for all would exceed what it allows in an hour.
     */
    async requireNoRefusal(): Promise<void> {
      await look(undecided().slice(0, 2));
      for (const outcome of outcomes.values()) {
        if (outcome instanceof ASCScreenshotSyncError) throw outcome;
      }
    },
    /** Looks until the store has decided, but not for ever: a picture that takes long is left to it. */
    async settle(): Promise<void> {
      try {
        for (const pause of PAUSES_MS) {
          if (undecided().length === 0) break;
          await sleep(pause, signal);
          await look(undecided());
        }
      } catch (error) {
        // The screenshots are there, whatever the store says of them later.
        log("Deliveries not awaited", {}, error);
      }
    },
  };
}
