import { unlessAborted } from "#domain/core/unlessAborted.ts";
import { type Wording, wording } from "#domain/core/Wording.ts";
import type { ASCAppScreenshot } from "../records/ASCAppScreenshot.ts";
import { ASCAssetDeliveryState } from "../records/ASCAssetDeliveryState.ts";
import { ASCStateDetail } from "../records/ASCStateDetail.ts";
import { ASCScreenshotSyncError } from "./ASCScreenshotSyncError.ts";
import type { Patience } from "./createPatience.ts";
import { readScreenshots } from "./readScreenshots.ts";
import { isFatalForReads } from "./storeErrors.ts";
import { discard } from "./uploadScreenshot.ts";
import type { WriterContext } from "./WriterContext.ts";

/** A screenshot that a set is to hold. */
export interface ExpectedScreenshot {
  readonly id: string;
  readonly checksum: string;
  /** The store has all its bytes, and may still refuse it once it has worked on them. */
  readonly isUndecided: boolean;
}

/**
 * Looks at a set until the store has worked on its undecided screenshots, or patience ends. Those
 * that it refuses are deleted, and why is thrown. Fails also when one of the set isn't there.
 */
export async function awaitVerdict(
  context: WriterContext,
  setId: string,
  expected: readonly ExpectedScreenshot[],
  patience: Patience,
  signal?: AbortSignal,
): Promise<void> {
  if (expected.length === 0 || context.isDemoMode()) return;

  const look = () => readPatiently(context, setId, expected, patience, signal);
  let screenshots = await look();
  const isWaiting = () =>
    expected.some(({ isUndecided }, index) => isUndecided && isWorkedOn(screenshots[index]!));
  while (isWaiting() && (await patience(signal))) screenshots = await look();

  const refused = expected.flatMap(({ id, checksum, isUndecided }, index) => {
    const reason = isUndecided && objection(screenshots[index]!, checksum);
    return reason ? { id, reason } : [];
  });
  const [first] = refused;
  if (!first) return;
  const deletedIds: string[] = [];
  for (const { id } of refused) {
    if (await discard(context, id)) deletedIds.push(id);
  }
  throw ASCScreenshotSyncError.refused(first.reason, deletedIds);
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
  for (;;) {
    try {
      return await unlessAborted(readScreenshots(context, setId, ids), signal);
    } catch (error) {
      if (isFatalForReads(error) || !(await patience(signal))) throw error;
    }
  }
}

function isWorkedOn({ attributes }: ASCAppScreenshot): boolean {
  const { assetDeliveryState = {} } = attributes;
  return (
    !ASCAssetDeliveryState.isComplete(assetDeliveryState) &&
    !ASCAssetDeliveryState.isFailed(assetDeliveryState)
  );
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
