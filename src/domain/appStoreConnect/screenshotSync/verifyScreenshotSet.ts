import { type Wording, wording } from "#domain/core/Wording.ts";
import type { ASCAppScreenshot } from "../records/ASCAppScreenshot.ts";
import { ASCAssetDeliveryState } from "../records/ASCAssetDeliveryState.ts";
import { ASCScreenshotDeliveryOutcome } from "../ASCScreenshotDeliveryOutcome.ts";
import { ASCStateDetail } from "../records/ASCStateDetail.ts";
import { ASCScreenshotSyncError } from "./ASCScreenshotSyncError.ts";
import type { WriterContext } from "./WriterContext.ts";
import { isFatalForReads } from "./storeErrors.ts";
import { discard } from "./uploadScreenshot.ts";

const MAX_POLLS = 30;
const MAX_FAILED_READS = 4;

export interface ExpectedSet {
  readonly ids: readonly string[];
  /** In the same order. */
  readonly checksums: readonly string[];
  /** Those that were just uploaded. */
  readonly committedIds: ReadonlySet<string>;
}

/** Looks at the set until it is as expected. Nothing when it never gets so. */
export async function verifyScreenshotSet(
  context: WriterContext,
  setId: string,
  expected: ExpectedSet,
  signal?: AbortSignal,
): Promise<readonly ASCScreenshotDeliveryOutcome[] | undefined> {
  if (context.isDemoMode()) {
    return expected.ids.map(ASCScreenshotDeliveryOutcome.assumedComplete);
  }
  let failedReads = 0;
  let lastError: unknown;
  let observed: readonly ASCAppScreenshot[] = [];
  for (let poll = 1; poll <= MAX_POLLS; poll += 1) {
    signal?.throwIfAborted();
    try {
      observed = await readInOrder(context, setId);
      const outcomes = await match(context, observed, expected);
      if (outcomes) return outcomes;
      failedReads = 0;
    } catch (error) {
      failedReads += 1;
      if (isFatalForReads(error) || failedReads === MAX_FAILED_READS) throw error;
      lastError = error;
    }
    if (poll < MAX_POLLS) {
      await context.sleep(context.pollIntervalMs * Math.min(2 ** failedReads, 8), signal);
    }
  }
  if (failedReads > 0) throw lastError;
  context.log("Verify gave up", {
    set: setId,
    expected: expected.ids.join(","),
    observed: observed
      .map(({ id, attributes }) => `${id}:${attributes.assetDeliveryState?.state ?? "no state"}`)
      .join(","),
  });
  return undefined;
}

async function readInOrder(
  { api }: WriterContext,
  setId: string,
): Promise<readonly ASCAppScreenshot[]> {
  const once = { singleAttempt: true };
  const [listed, order] = await Promise.all([
    api.listScreenshots(setId, once),
    api.listScreenshotOrder(setId),
  ]);
  return Promise.all(
    order.map(
      async (id) => listed.find((screenshot) => screenshot.id === id) ?? api.screenshot(id, once),
    ),
  );
}

/** Throws when the store refused an upload or got other bytes, which are then deleted. */
async function match(
  context: WriterContext,
  screenshots: readonly ASCAppScreenshot[],
  { ids, checksums, committedIds }: ExpectedSet,
): Promise<readonly ASCScreenshotDeliveryOutcome[] | undefined> {
  const isCandidate =
    screenshots.length === ids.length &&
    screenshots.length === checksums.length &&
    screenshots.every(({ id }, index) => id === ids[index]);
  if (!isCandidate) return undefined;

  let isSettled = true;
  for (const [index, { id, attributes }] of screenshots.entries()) {
    const isCommitted = committedIds.has(id);
    const delivery = attributes.assetDeliveryState ?? {};
    if (isCommitted && ASCAssetDeliveryState.isFailed(delivery)) {
      await discard(context, id);
      throw ASCScreenshotSyncError.invalidPlan(rejection(delivery));
    }
    const checksum = attributes.sourceFileChecksum?.toLowerCase();
    if (!checksum) {
      isSettled &&= isCommitted;
    } else if (checksum !== checksums[index]!.toLowerCase()) {
      if (isCommitted) await discard(context, id);
      throw ASCScreenshotSyncError.invalidPlan(
        wording("App Store Connect completed an upload with an unexpected checksum."),
      );
    }
  }
  return isSettled ? screenshots.map((each) => outcome(each, committedIds)) : undefined;
}

function rejection({ errors }: ASCAssetDeliveryState): Wording {
  const details = ASCStateDetail.texts(errors).join(", ");
  return details
    ? wording("App Store Connect rejected the screenshot: %@", details)
    : wording("App Store Connect rejected the screenshot upload.");
}

function outcome(
  { id, attributes }: ASCAppScreenshot,
  committedIds: ReadonlySet<string>,
): ASCScreenshotDeliveryOutcome {
  const { state, warnings } = attributes.assetDeliveryState ?? {};
  return {
    screenshotId: id,
    state: state ?? (committedIds.has(id) ? "PROCESSING" : "COMPLETE"),
    messages: ASCStateDetail.texts(warnings),
  };
}
