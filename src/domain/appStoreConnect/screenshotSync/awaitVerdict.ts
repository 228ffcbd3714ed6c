import { unlessAborted } from "#domain/core/unlessAborted.ts";
import { type Wording, wording } from "#domain/core/Wording.ts";
import { ASCScreenshotDeliveryOutcome } from "../ASCScreenshotDeliveryOutcome.ts";
import type { ASCAppScreenshot } from "../records/ASCAppScreenshot.ts";
import { ASCAssetDeliveryState } from "../records/ASCAssetDeliveryState.ts";
import { ASCStateDetail } from "../records/ASCStateDetail.ts";
import { ASCScreenshotSyncError } from "./ASCScreenshotSyncError.ts";
import { createPauses, type Patience } from "./createPatience.ts";
import { readScreenshots } from "./readScreenshots.ts";
import { isFatalForReads, isTransient } from "./storeErrors.ts";
import { discard } from "./uploadScreenshot.ts";
import type { WriterContext } from "./WriterContext.ts";

/** Between looks while the line is gone, or the store has trouble of its own: a minute in all. */
const OUTAGE_PAUSES_MS = [2000, 4000, 8000, 16_000, 30_000];

/** A screenshot that a set is to hold. */
export interface ExpectedScreenshot {
  readonly id: string;
  readonly checksum: string;
  /** The store has all its bytes, and may still refuse it once it has worked on them. */
  readonly isUndecided: boolean;
}

/**
 * Looks at a set until the store has worked on its undecided screenshots, or patience ends. Gives and
 * throws what the last look does.
 */
export async function awaitVerdict(
  context: WriterContext,
  setId: string,
  expected: readonly ExpectedScreenshot[],
  patience: Patience,
  signal?: AbortSignal,
): Promise<readonly ASCScreenshotDeliveryOutcome[]> {
  for (;;) {
    const deliveries = await lookAtDeliveries(context, setId, expected, patience, signal);
    const isDecided = deliveries.every(ASCScreenshotDeliveryOutcome.isComplete);
    if (isDecided || !(await patience(signal))) return deliveries;
  }
}

/**
 * How far the store is with the screenshots of a set. Where it refuses one, its verdict on the others is
 * awaited; those that it refuses are deleted, and why is thrown. Fails also when one isn't there.
 */
export async function lookAtDeliveries(
  context: WriterContext,
  setId: string,
  expected: readonly ExpectedScreenshot[],
  patience: Patience,
  signal?: AbortSignal,
): Promise<readonly ASCScreenshotDeliveryOutcome[]> {
  if (expected.length === 0) return [];
  if (context.isDemoMode()) {
    return expected.map(({ id }) => ASCScreenshotDeliveryOutcome.assumedComplete(id));
  }
  for (;;) {
    const screenshots = await readPatiently(context, setId, expected, patience, signal);
    const refused = expected.flatMap(({ id, checksum, isUndecided }, index) => {
      const reason = isUndecided && objection(screenshots[index]!, checksum);
      return reason ? { id, reason } : [];
    });
    const deliveries = screenshots.map((each, index) => outcomeOf(each, expected[index]!));
    const [first] = refused;
    if (!first) return deliveries;

    const isWaiting = deliveries.some(
      (delivery) =>
        !ASCScreenshotDeliveryOutcome.isComplete(delivery) &&
        !ASCAssetDeliveryState.isFailed(delivery),
    );
    if (isWaiting && (await patience(signal))) continue;
    const deletedIds: string[] = [];
    for (const { id } of refused) {
      if (await discard(context, id)) deletedIds.push(id);
    }
    throw ASCScreenshotSyncError.refused(first.reason, deletedIds);
  }
}

/** What nobody has seen is no verdict: a look that fails is repeated, and fails in the end. */
async function readPatiently(
  context: WriterContext,
  setId: string,
  expected: readonly ExpectedScreenshot[],
  patience: Patience,
  signal?: AbortSignal,
): Promise<readonly ASCAppScreenshot[]> {
  const ids = expected.map(({ id }) => id);
  const outage = createPauses(OUTAGE_PAUSES_MS, context.sleep);
  for (;;) {
    try {
      return await unlessAborted(readScreenshots(context, setId, ids), signal);
    } catch (error) {
      const wait = isTransient(error) ? outage : patience;
      if (isFatalForReads(error) || !(await wait(signal))) throw error;
    }
  }
}

/** What stands against an uploaded screenshot, if anything does. */
export function objection({ attributes }: ASCAppScreenshot, checksum: string): Wording | undefined {
  const { sourceFileChecksum, assetDeliveryState = {} } = attributes;
  if (ASCAssetDeliveryState.isFailed(assetDeliveryState)) {
    const details = ASCStateDetail.texts(assetDeliveryState.errors).join(", ");
    return details
      ? wording("App Store Connect rejected the screenshot: %@", details)
      : wording("App Store Connect rejected the screenshot upload.");
  }
  return sourceFileChecksum && sourceFileChecksum.toLowerCase() !== checksum.toLowerCase()
    ? wording("App Store Connect completed an upload with an unexpected checksum.")
    : undefined;
}

/** What the store says of a screenshot. */
export function outcomeOf(
  { id, attributes }: ASCAppScreenshot,
  { isUndecided }: ExpectedScreenshot,
): ASCScreenshotDeliveryOutcome {
  const { state, warnings } = attributes.assetDeliveryState ?? {};
  return {
    screenshotId: id,
    state: state ?? (isUndecided ? "PROCESSING" : "COMPLETE"),
    messages: ASCStateDetail.texts(warnings),
  };
}
