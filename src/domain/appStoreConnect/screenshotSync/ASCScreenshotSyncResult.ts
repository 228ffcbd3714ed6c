import { type Wording, wording } from "#domain/core/Wording.ts";
import type { ASCScreenshotSetSyncResult } from "./ASCScreenshotSetSyncResult.ts";

/** What became of one apply. */
export interface ASCScreenshotSyncResult {
  readonly planId: string;
  readonly sets: readonly ASCScreenshotSetSyncResult[];
  /** Whether it changed anything in App Store Connect; never in demo mode. */
  readonly didMutate: boolean;
}

export const ASCScreenshotSyncResult = { succeeded, processingScreenshotCount, completionTitle };

function succeeded(result: ASCScreenshotSyncResult): boolean {
  return result.sets.every((set) => set.error === undefined && set.verified);
}

/** The screenshots that App Store Connect still works on, in all sets or in those named. */
function processingScreenshotCount(
  result: ASCScreenshotSyncResult,
  ids?: ReadonlySet<string>,
): number {
  const sets = ids ? result.sets.filter((set) => ids.has(set.id)) : result.sets;
  return sets.reduce((sum, set) => sum + set.nonCompleteAssets.length, 0);
}

function completionTitle(processingCount: number): Wording {
  return wording(processingCount > 0 ? "Screenshots uploaded" : "Screenshot sync complete");
}
