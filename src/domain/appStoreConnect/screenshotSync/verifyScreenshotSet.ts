/*
 * Polls one screenshot set until its ids, their order and the file checksums agree with the
 * expected uploads, then returns an outcome for each screenshot. Each round reads the order, then
 * the screenshots, and hands both to `match`, which gives outcomes, nothing when another round is
 * needed, or an error. Short runs of failed reads are tolerated, with growing pauses between them.
 */
import type { ASCAppScreenshot } from "../records/ASCAppScreenshot.ts";
import type { ASCScreenshotDeliveryOutcome } from "../ASCScreenshotDeliveryOutcome.ts";
import { ASCScreenshotSyncError } from "./ASCScreenshotSyncError.ts";
import { outcomeOf, type ExpectedScreenshot, lookAtDeliveries, objection } from "./awaitVerdict.ts";
import type { Patience } from "./createPatience.ts";
import { readScreenshots } from "./readScreenshots.ts";
import type { WriterContext } from "./WriterContext.ts";
import { isFatalForReads } from "./storeErrors.ts";

const MAX_POLLS = 30;
const MAX_FAILED_READS = 4;

/** Looks at the set until it is as expected. Nothing when it never gets so. */
export async function verifyScreenshotSet(
  context: WriterContext,
  setId: string,
  expected: readonly ExpectedScreenshot[],
  patience: Patience,
  signal?: AbortSignal,
): Promise<readonly ASCScreenshotDeliveryOutcome[] | undefined> {
  const look = () => lookAtDeliveries(context, setId, expected, patience, signal);
  if (context.isDemoMode()) return await look();
  let failedReads = 0;
  let lastError: unknown;
  let observed: readonly ASCAppScreenshot[] = [];
  for (let poll = 1; poll <= MAX_POLLS; poll += 1) {
    // This stands outside the try, so an abort ends the loop at once and isn't counted as a failed
    // read.
    signal?.throwIfAborted();
    try {
      const order = await context.api.listScreenshotOrder(setId);
      observed = await readScreenshots(context, setId, order, { singleAttempt: true });
      const outcomes = await match(observed, expected, look);
      if (outcomes) return outcomes;
      // Only failures in a row count: the fourth throws, but one good read starts the count anew.
      failedReads = 0;
    } catch (error) {
      failedReads += 1;
      if (isFatalForReads(error) || failedReads === MAX_FAILED_READS) throw error;
      lastError = error;
    }
    if (poll < MAX_POLLS) {
      // The pause is one interval after a good read, and two, four or eight intervals after one,
      // two or three failures in a row.
      await context.sleep(context.pollIntervalMs * Math.min(2 ** failedReads, 8), signal);
    }
  }
  // The last poll failed, so the caller gets its error and not the quiet `undefined` of a set that
  // was read but never matched.
  if (failedReads > 0) throw lastError;
  context.log("Verify gave up", {
    set: setId,
    expected: expected.map(({ id }) => id).join(","),
    observed: observed
      .map(({ id, attributes }) => `${id}:${attributes.assetDeliveryState?.state ?? "no state"}`)
      .join(","),
  });
  return undefined;
}

/** Throws when the store refused an upload or has other bytes; `settle` deletes all such uploads. */
async function match(
  screenshots: readonly ASCAppScreenshot[],
  expected: readonly ExpectedScreenshot[],
  settle: () => Promise<unknown>,
): Promise<readonly ASCScreenshotDeliveryOutcome[] | undefined> {
  // Lengths are compared first, so that every index below exists in both lists. The same ids in
  // another order don't match either.
  const isCandidate =
    screenshots.length === expected.length &&
    screenshots.every(({ id }, index) => id === expected[index]!.id);
  if (!isCandidate) return undefined;

  for (const [index, { checksum, isUndecided }] of expected.entries()) {
    const reason = objection(screenshots[index]!, checksum);
    if (reason && isUndecided) await settle();
    if (reason) throw ASCScreenshotSyncError.invalidPlan(reason);
  }
  // An undecided upload may still lack its checksum here; any other without one calls for another
  // poll.
  const isSettled = expected.every(
    ({ isUndecided }, index) => isUndecided || screenshots[index]!.attributes.sourceFileChecksum,
  );
  return isSettled
    ? screenshots.map((screenshot, index) => outcomeOf(screenshot, expected[index]!))
    : undefined;
}
