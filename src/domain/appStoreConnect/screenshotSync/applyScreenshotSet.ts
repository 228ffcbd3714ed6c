import { Wording, wording } from "#domain/core/Wording.ts";
import { deleteOrGone } from "#domain/store/deleteOrGone.ts";
import { StoreCallError } from "#domain/store/StoreCallError.ts";
import { ASCDisplayType } from "../ASCDisplayType.ts";
import { MAX_SET_SIZE } from "../records/ASCAppScreenshotSet.ts";
import { ASCAssetDeliveryState } from "../records/ASCAssetDeliveryState.ts";
import { type ASCScreenshotDiffItem, ASCScreenshotSetDiff } from "./ASCScreenshotSetDiff.ts";
import { ASCScreenshotSetSyncResult } from "./ASCScreenshotSetSyncResult.ts";
import { ASCScreenshotSyncError } from "./ASCScreenshotSyncError.ts";
import type { ExpectedScreenshot } from "./awaitVerdict.ts";
import type { ApplyRun } from "./createApplyRun.ts";
import type { Patience } from "./createPatience.ts";
import type { WrittenSet } from "./settleDeliveries.ts";
import type { SyncContext } from "./SyncContext.ts";

/**
 * Makes the store's set what the project's is, and looks whether it is so. The look can be repeated.
 * An old screenshot goes only once the store has worked on the new ones and refused none: it takes
 * them all, and tells its verdict later.
 */
export async function applyScreenshotSet(
  { api, writer }: SyncContext,
  run: ApplyRun,
  set: ASCScreenshotSetDiff,
  patience: Patience,
): Promise<WrittenSet> {
  const { signal } = run;
  const setId = set.remoteSetId ?? (await createSet(writer, run, set));

  const current = ASCScreenshotSetDiff.currentAssets(set);
  const proposed = ASCScreenshotSetDiff.proposedAssets(set);
  const uploads = proposed.filter((item) => item.status === "new");
  const removals = current.filter(({ status }) => status === "removed");
  const uploadedIds = new Map<ASCScreenshotDiffItem, string>();

  /** What is to stay, as far as it is there. */
  const expected = () =>
    proposed.flatMap((item): ExpectedScreenshot | [] => {
      const id = item.status === "new" ? uploadedIds.get(item) : item.remoteId;
      return id === undefined
        ? []
        : { id, checksum: item.checksum, isUndecided: isUndecided(item) };
    });

  const removeUpTo = async (count: number) => {
    if (count <= run.changes().removed) return;
    run.check();
    run.report(wording("Verifying screenshots in App Store Connect…"));
    run.willWrite();
    await writer.awaitVerdict(setId, expected(), patience, signal);
    for (const { remoteId } of removals.slice(run.changes().removed, count)) {
      run.check();
      run.report(wording("Removing old screenshot from App Store Connect…"));
      await deleteOrGone(api.deleteScreenshot(remoteId));
      run.finishRemoval();
    }
  };

  const upload = async (item: (typeof uploads)[number]) => {
    run.check();
    run.report(wording("Uploading screenshots…"));
    run.willWrite();
    const { file, fileName } = item.localAsset;
    const protectedIds = new Set([
      ...current.map(({ remoteId }) => remoteId),
      ...uploadedIds.values(),
    ]);
    const id = await writer.upload(file, fileName, setId, protectedIds, signal);
    uploadedIds.set(item, id);
    run.finishUpload(id);
  };

  // Into a full set one goes first: what the store refuses in it, it mostly refuses in all.
  const fitting = Math.max(1, MAX_SET_SIZE - current.length);
  for (const batch of [uploads.slice(0, fitting), uploads.slice(fitting)]) {
    await removeUpTo(current.length + uploadedIds.size + batch.length - MAX_SET_SIZE);
    for (const item of batch) await upload(item);
  }
  await removeUpTo(removals.length);

  run.check();
  run.report(wording("Setting screenshot order in App Store Connect…"));
  run.willWrite();
  await api.setScreenshotOrder(
    setId,
    expected().map(({ id }) => id),
  );
  run.finishStep();

  run.check();
  run.report(wording("Verifying screenshots in App Store Connect…"));
  const moved = ASCScreenshotSetDiff.moveCount(set);
  const look = async () => {
    const deliveries = await writer.verify(setId, expected(), patience, signal);
    if (!deliveries) {
      throw ASCScreenshotSyncError.invalidPlan(
        wording(
          "App Store Connect did not confirm the final screenshot order for %@.",
          ASCScreenshotSetDiff.label(set),
        ),
      );
    }
    return ASCScreenshotSetSyncResult.make({
      id: set.id,
      uploaded: uploads.length,
      removed: removals.length,
      moved,
      preserved: ASCScreenshotSetDiff.unchangedCount(set) + moved,
      verified: true,
      deliveries,
      warnings: set.warnings,
    });
  };
  const result = await look();
  run.finishStep();
  return { result, changes: run.changes(), look };
}

/** An earlier sync may have ended before the store's verdict on what it had sent. */
function isUndecided(item: ASCScreenshotDiffItem): boolean {
  if (!("remoteAsset" in item)) return true;
  const { deliveryState: state } = item.remoteAsset;
  return state !== undefined && !ASCAssetDeliveryState.isComplete({ state });
}

async function createSet(
  writer: SyncContext["writer"],
  run: ApplyRun,
  set: ASCScreenshotSetDiff,
): Promise<string> {
  run.report(wording("Preparing screenshot sync…"));
  run.willWrite();
  const parent = ASCScreenshotSetDiff.parent(set);
  try {
    return await writer.createOrAdoptScreenshotSet(parent, set.displayType, run.signal);
  } catch (error) {
    throw isDisplayTypeRefusal(error)
      ? ASCScreenshotSyncError.invalidPlan(
          wording(
            "App Store Connect does not allow %@ for %@. Exclude this row or choose a display type the app accepts.",
            Wording.of(ASCDisplayType.label(set.displayType)),
            ASCScreenshotSetDiff.label(set),
          ),
        )
      : error;
  }
}

/** The app has no use for the type, or the store doesn't know it: not yet, or no longer. */
function isDisplayTypeRefusal(error: unknown): boolean {
  if (!(error instanceof StoreCallError) || error.httpStatus !== 409) return false;
  return /display ?type/i.test(error.message) && /not allowed|not a valid/i.test(error.message);
}
