/*
 * Flattens a set's diff into plain values for a log entry; a set without a remote id is noted as
 * "new".
 */
import { ASCScreenshotSetDiff } from "./ASCScreenshotSetDiff.ts";

/** What the upload log notes of a set. */
export function setDetails(set: ASCScreenshotSetDiff): Record<string, string | number | boolean> {
  return {
    set: set.id,
    remote_set: set.remoteSetId ?? "new",
    type: set.displayType,
    uploads: ASCScreenshotSetDiff.uploadCount(set),
    removals: ASCScreenshotSetDiff.removalCount(set),
    moves: ASCScreenshotSetDiff.moveCount(set),
    applicable: set.canApply,
  };
}
