import { ASCScreenshotSetDiff } from "./ASCScreenshotSetDiff.ts";

/** What an apply of some sets will do. */
export interface ASCScreenshotSelectionTotals {
  readonly setCount: number;
  readonly uploads: number;
  readonly removals: number;
  readonly moves: number;
  readonly preserved: number;
  /** Removals that must come before the uploads, since the set is full. */
  readonly capacityFirstDeletions: number;
}

export const ASCScreenshotSelectionTotals = { make };

function make(sets: readonly ASCScreenshotSetDiff[]): ASCScreenshotSelectionTotals {
  const sum = (count: (set: ASCScreenshotSetDiff) => number) =>
    sets.reduce((total, set) => total + count(set), 0);
  return {
    setCount: sets.length,
    uploads: sum(ASCScreenshotSetDiff.uploadCount),
    removals: sum(ASCScreenshotSetDiff.removalCount),
    moves: sum(ASCScreenshotSetDiff.moveCount),
    preserved: sum(ASCScreenshotSetDiff.unchangedCount),
    capacityFirstDeletions: sum(ASCScreenshotSetDiff.capacityFirstDeletionCount),
  };
}
