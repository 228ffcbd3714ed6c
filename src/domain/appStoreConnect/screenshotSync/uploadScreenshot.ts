import { deleteOrGone } from "#domain/store/deleteOrGone.ts";
import type { StagedScreenshotFile } from "#domain/store/StagedScreenshotFile.ts";
import { StoreCallError } from "#domain/store/StoreCallError.ts";
import { Retryable, StoreRetryPolicy } from "#domain/store/StoreRetryPolicy.ts";
import type { ASCAppScreenshot } from "../records/ASCAppScreenshot.ts";
import { ASCAssetDeliveryState } from "../records/ASCAssetDeliveryState.ts";
import type { WriterContext } from "./WriterContext.ts";
import { httpStatus, isTransient } from "./storeErrors.ts";

interface Upload {
  readonly file: StagedScreenshotFile;
  readonly fileName: string;
  readonly setId: string;
  /** These are never deleted, whatever they are called. */
  readonly protectedIds: ReadonlySet<string>;
}

/** Gives the new screenshot's id. An upload that fails leaves no half of it in the store. */
export async function uploadScreenshot(
  context: WriterContext,
  upload: Upload,
  signal?: AbortSignal,
): Promise<string> {
  const { api } = context;
  const reservation = await reserve(context, upload, signal);
  try {
    for (const operation of reservation.attributes.uploadOperations ?? []) {
      signal?.throwIfAborted();
      await api.uploadChunk(operation, upload.file, signal);
    }
    signal?.throwIfAborted();
  } catch (error) {
    await discard(context, reservation.id);
    throw error;
  }
  await commit(context, reservation.id, upload.file);
  return reservation.id;
}

/** One that seems to fail may have arrived: only the screenshot tells whether it is to be deleted. */
async function commit(
  context: WriterContext,
  id: string,
  file: StagedScreenshotFile,
): Promise<void> {
  const { api } = context;
  try {
    await api.commitScreenshot(id, file);
  } catch (error) {
    const screenshot = await api.screenshot(id).catch(() => undefined);
    if (screenshot && isCommitted(screenshot)) return;
    if (screenshot) await discard(context, id);
    throw error;
  }
}

function isCommitted({ attributes }: ASCAppScreenshot): boolean {
  const { state = "AWAITING_UPLOAD" } = attributes.assetDeliveryState ?? {};
  return state !== "AWAITING_UPLOAD";
}

/** An attempt that seemed to fail may have left a reservation: it goes before the next is made. */
async function reserve(
  context: WriterContext,
  upload: Upload,
  signal?: AbortSignal,
): Promise<ASCAppScreenshot> {
  const { api, retryPolicy, fullSetRetryPolicy } = context;
  const patience = { signal, sleep: (ms: number) => context.sleep(ms, signal) };
  let mayHaveOrphans = false;

  const attempt = async () => {
    try {
      return await api.reserveScreenshot(upload.setId, upload.fileName, upload.file.fileSize);
    } catch (error) {
      // One that is left may also be what fills the set.
      if (mayHaveOrphans || mayHaveReserved(error)) {
        mayHaveOrphans = !(await discardOrphans(context, upload));
      }
      throw isTransient(error) ? new Retryable(error) : error;
    }
  };
  /** The store still counts screenshots for a while after they are deleted. */
  const attemptOnceThereIsRoom = async () => {
    try {
      return await StoreRetryPolicy.attempting(retryPolicy, attempt, patience);
    } catch (error) {
      throw httpStatus(error) === 409 ? new Retryable(error) : error;
    }
  };

  const reservation = await StoreRetryPolicy.attempting(
    fullSetRetryPolicy,
    attemptOnceThereIsRoom,
    patience,
  );
  if (mayHaveOrphans) {
    const protectedIds = new Set([...upload.protectedIds, reservation.id]);
    await discardOrphans(context, { ...upload, protectedIds });
  }
  return reservation;
}

/** Whether the store may have made the reservation although the call failed. */
function mayHaveReserved(error: unknown): boolean {
  const isUnreadable = error instanceof StoreCallError && error.failure.kind === "decoding";
  return isUnreadable || (isTransient(error) && StoreRetryPolicy.reachedServer(error));
}

/** False when some may be left: the store couldn't say what there is, or kept one. */
async function discardOrphans(
  context: WriterContext,
  { setId, fileName, protectedIds }: Upload,
): Promise<boolean> {
  let screenshots: readonly ASCAppScreenshot[];
  try {
    screenshots = await context.api.listScreenshots(setId);
  } catch (error) {
    context.cleanupFailed(error);
    return false;
  }
  let areGone = true;
  for (const { id, attributes } of screenshots) {
    const isComplete = ASCAssetDeliveryState.isComplete(attributes.assetDeliveryState ?? {});
    if (attributes.fileName === fileName && !protectedIds.has(id) && !isComplete) {
      areGone = (await discard(context, id)) && areGone;
    }
  }
  return areGone;
}

/** Deletes what nobody wants; a failure of that hides no other. Whether it is gone. */
export async function discard(
  { api, cleanupFailed }: WriterContext,
  screenshotId: string,
): Promise<boolean> {
  try {
    await deleteOrGone(api.deleteScreenshot(screenshotId));
    return true;
  } catch (error) {
    cleanupFailed(error);
    return false;
  }
}
