import { wording } from "#domain/core/Wording.ts";
import { deleteOrGone } from "#domain/store/deleteOrGone.ts";
import { ASCScreenshotDeliveryOutcome } from "../ASCScreenshotDeliveryOutcome.ts";
import { ASCAssetDeliveryState } from "../records/ASCAssetDeliveryState.ts";
import { MAX_SET_SIZE } from "../records/ASCAppScreenshotSet.ts";
import { type ASCScreenshotDiffItem, ASCScreenshotSetDiff } from "./ASCScreenshotSetDiff.ts";
import { ASCScreenshotSyncError } from "./ASCScreenshotSyncError.ts";
import type { ExpectedScreenshot } from "./awaitVerdict.ts";
import type { ApplyRun } from "./createApplyRun.ts";
import type { Deliveries } from "./createDeliveries.ts";
import type { Patience } from "./createPatience.ts";
import { httpStatus } from "./storeErrors.ts";
import type { SyncContext } from "./SyncContext.ts";

/**
 * Puts the project's new screenshots into the store's set, and takes out those that it no longer has.
 * An old one goes only once the store has worked on the new ones and refused none: it takes them all,
 * and tells its verdict later. It stays, too, where others have deleted new ones meanwhile. Gives what
 * the set is to hold then, in its order.
 */
export async function exchangeScreenshots(
  { api, writer }: SyncContext,
  run: ApplyRun,
  set: ASCScreenshotSetDiff,
  setId: string,
  patience: Patience,
  earlier: Deliveries,
): Promise<readonly ExpectedScreenshot[]> {
  const current = ASCScreenshotSetDiff.currentAssets(set);
  const proposed = ASCScreenshotSetDiff.proposedAssets(set);
  const removals = current.filter(({ status }) => status === "removed");
  const empty = removals.filter((item) => deliveryOf(item) === "none");
  /** What is still to go: first what shows nothing. */
  const old = [...empty, ...removals.filter((item) => !empty.includes(item))];
  const uploadedIds = new Map<ASCScreenshotDiffItem, string>();
  /** Whether the store has told its verdict on all that is to stay. */
  let isDecided = false;

  /** What is to stay, as far as it is there. */
  const staying = () =>
    proposed.flatMap((item): ExpectedScreenshot | [] => {
      const id = item.status === "new" ? uploadedIds.get(item) : item.remoteId;
      const isUndecided = deliveryOf(item) === "undecided";
      return id === undefined ? [] : { id, checksum: item.checksum, isUndecided };
    });

  /** The only way out for old ones: until no more than so many are left. */
  const removeTo = async (count: number) => {
    while (old.length > Math.max(0, count)) {
      if (!isDecided) {
        run.check();
        run.report(wording("Verifying screenshots in App Store Connect…"));
        const verdict = writer.awaitVerdict(setId, staying(), patience, run.signal);
        isDecided = (await orStale(set, verdict)).every(ASCScreenshotDeliveryOutcome.isComplete);
      }
      await earlier.requireNoRefusal();
      run.check();
      run.report(wording("Removing old screenshot from App Store Connect…"));
      run.willWrite();
      await deleteOrGone(api.deleteScreenshot(old.shift()!.remoteId));
      run.finishRemoval();
    }
  };

  await removeTo(removals.length - empty.length);
  for (const item of proposed) {
    if (item.status !== "new") continue;
    if (staying().length + old.length === MAX_SET_SIZE) {
      await removeTo(old.length - 1);
      // Each new one that the store has taken makes room for another.
      if (isDecided) await removeTo(removals.length - uploadedIds.size);
    }
    run.check();
    run.report(wording("Uploading screenshots…"));
    run.willWrite();
    const { file, fileName } = item.localAsset;
    const oldIds = current.map(({ remoteId }) => remoteId);
    const protectedIds = new Set([...oldIds, ...uploadedIds.values()]);
    const id = await writer.upload(file, fileName, setId, protectedIds, run.signal);
    uploadedIds.set(item, id);
    isDecided = false;
    run.finishUpload(id);
  }
  await removeTo(0);
  return staying();
}

/** A look at a set that finds no more what was to stay: somebody else has deleted it. */
export async function orStale<T>(set: ASCScreenshotSetDiff, look: Promise<T>): Promise<T> {
  try {
    return await look;
  } catch (error) {
    const isGone = httpStatus(error) === 404;
    throw isGone ? ASCScreenshotSyncError.staleRemote(ASCScreenshotSetDiff.label(set)) : error;
  }
}

/** A sync that ended early may have left what never arrived, was refused since, or still may be. */
function deliveryOf(item: ASCScreenshotDiffItem): "complete" | "undecided" | "none" {
  if (item.status === "new") return "undecided";
  const { deliveryState: state } = item.remoteAsset;
  if (state === undefined || ASCAssetDeliveryState.isComplete({ state })) return "complete";
  const isEmpty = ASCAssetDeliveryState.isFailed({ state }) || state === "AWAITING_UPLOAD";
  return isEmpty ? "none" : "undecided";
}
