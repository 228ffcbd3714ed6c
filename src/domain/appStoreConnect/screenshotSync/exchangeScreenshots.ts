import { wording } from "#domain/core/Wording.ts";
import { deleteOrGone } from "#domain/store/deleteOrGone.ts";
import { ASCAssetDeliveryState } from "../records/ASCAssetDeliveryState.ts";
import { MAX_SET_SIZE } from "../records/ASCAppScreenshotSet.ts";
import { type ASCScreenshotDiffItem, ASCScreenshotSetDiff } from "./ASCScreenshotSetDiff.ts";
import { ASCScreenshotSyncError } from "./ASCScreenshotSyncError.ts";
import type { ExpectedScreenshot } from "./awaitVerdict.ts";
import type { ApplyRun } from "./createApplyRun.ts";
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
): Promise<readonly ExpectedScreenshot[]> {
  const current = ASCScreenshotSetDiff.currentAssets(set);
  const proposed = ASCScreenshotSetDiff.proposedAssets(set);
  const uploads = proposed.filter((item) => item.status === "new");
  const removals = current.filter(({ status }) => status === "removed");
  const empty = removals.filter((item) => deliveryOf(item) === "none");
  /** What is still to go: first what shows nothing. */
  const old = [...empty, ...removals.filter((item) => !empty.includes(item))];
  const uploadedIds = new Map<ASCScreenshotDiffItem, string>();

  /** What is to stay, as far as it is there. */
  const staying = () =>
    proposed.flatMap((item): ExpectedScreenshot | [] => {
      const id = item.status === "new" ? uploadedIds.get(item) : item.remoteId;
      const isUndecided = deliveryOf(item) === "undecided";
      return id === undefined ? [] : { id, checksum: item.checksum, isUndecided };
    });
  const room = () => MAX_SET_SIZE - staying().length - old.length;

  const awaitVerdict = async () => {
    run.check();
    run.report(wording("Verifying screenshots in App Store Connect…"));
    try {
      await writer.awaitVerdict(setId, staying(), patience, run.signal);
    } catch (error) {
      // Somebody else has deleted what was to stay, or the set.
      const isGone = httpStatus(error) === 404;
      throw isGone ? ASCScreenshotSyncError.staleRemote(ASCScreenshotSetDiff.label(set)) : error;
    }
  };

  const remove = async (count: number) => {
    for (const { remoteId } of old.splice(0, count)) {
      run.check();
      run.report(wording("Removing old screenshot from App Store Connect…"));
      run.willWrite();
      await deleteOrGone(api.deleteScreenshot(remoteId));
      run.finishRemoval();
    }
  };

  const upload = async (item: (typeof uploads)[number]) => {
    run.check();
    run.report(wording("Uploading screenshots…"));
    run.willWrite();
    const { file, fileName } = item.localAsset;
    const oldIds = current.map(({ remoteId }) => remoteId);
    const protectedIds = new Set([...oldIds, ...uploadedIds.values()]);
    const id = await writer.upload(file, fileName, setId, protectedIds, run.signal);
    uploadedIds.set(item, id);
    run.finishUpload(id);
  };

  await remove(empty.length);
  /** Whether the store has taken the first new ones: what it refuses, it mostly refuses in all. */
  let areTaken = false;
  for (const item of uploads) {
    if (room() === 0) {
      if (!areTaken) await awaitVerdict();
      areTaken = uploadedIds.size > 0;
      await remove(1);
    }
    await upload(item);
  }
  if (old.length > 0) await awaitVerdict();
  await remove(old.length);
  return staying();
}

/** A sync that ended early may have left what never arrived, was refused since, or still may be. */
function deliveryOf(item: ASCScreenshotDiffItem): "complete" | "undecided" | "none" {
  if (item.status === "new") return "undecided";
  const { deliveryState: state } = item.remoteAsset;
  if (state === undefined || ASCAssetDeliveryState.isComplete({ state })) return "complete";
  const isEmpty = ASCAssetDeliveryState.isFailed({ state }) || state === "AWAITING_UPLOAD";
  return isEmpty ? "none" : "undecided";
}
