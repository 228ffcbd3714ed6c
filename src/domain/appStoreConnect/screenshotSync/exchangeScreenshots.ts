import { wording } from "#domain/core/Wording.ts";
import { deleteOrGone } from "#domain/store/deleteOrGone.ts";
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
 * Old ones go in steps, each only once the store has worked on the new ones and refused none: it takes
 * them all, and tells its verdict later. They stay, too, where others have deleted new ones meanwhile.
 * Gives what the set is to hold then, in its order.
 */
export async function exchangeScreenshots(
  { api, writer }: SyncContext,
  run: ApplyRun,
  set: ASCScreenshotSetDiff,
  setId: string,
  newPatience: () => Patience,
  earlier: Deliveries,
): Promise<readonly ExpectedScreenshot[]> {
  const current = ASCScreenshotSetDiff.currentAssets(set);
  const proposed = ASCScreenshotSetDiff.proposedAssets(set);
  const removals = current.filter(({ status }) => status === "removed");
  const empty = removals.filter((item) => deliveryOf(item) === "none");
  /** What is still to go: first what shows nothing. */
  const old = [...empty, ...removals.filter((item) => !empty.includes(item))];
  const uploadedIds = new Map<ASCScreenshotDiffItem, string>();
  /** A step begins once so many new ones are there: to await each would ask too much of the store. */
  const steps = [0, 1, 2, 5, ASCScreenshotSetDiff.uploadCount(set)];
  /** How many were there when the last one began. */
  let awaitedCount = -1;

  /** What is to stay, as far as it is there. */
  const staying = () =>
    proposed.flatMap((item): ExpectedScreenshot | [] => {
      const id = item.status === "new" ? uploadedIds.get(item) : item.remoteId;
      const isUndecided = deliveryOf(item) === "undecided";
      return id === undefined ? [] : { id, checksum: item.checksum, isUndecided };
    });

  /** The only way out for old ones: until no more than so many are left. */
  const removeTo = async (count: number) => {
    while (old.length > count) {
      if (steps.some((step) => awaitedCount < step && step <= uploadedIds.size)) {
        awaitedCount = uploadedIds.size;
        run.check();
        run.report(wording("Verifying screenshots in App Store Connect…"));
        await orStale(set, writer.awaitVerdict(setId, staying(), newPatience(), run.signal));
        await earlier.requireNoRefusal();
      }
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
    if (staying().length + old.length === MAX_SET_SIZE) await removeTo(old.length - 1);
    run.check();
    run.report(wording("Uploading screenshots…"));
    run.willWrite();
    const { file, fileName } = item.localAsset;
    const oldIds = current.map(({ remoteId }) => remoteId);
    const protectedIds = new Set([...oldIds, ...uploadedIds.values()]);
    const id = await writer.upload(file, fileName, setId, protectedIds, run.signal);
    uploadedIds.set(item, id);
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
