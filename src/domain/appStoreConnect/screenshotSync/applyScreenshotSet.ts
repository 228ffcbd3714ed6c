import { Wording, wording } from "#domain/core/Wording.ts";
import { deleteOrGone } from "#domain/store/deleteOrGone.ts";
import { StoreCallError } from "#domain/store/StoreCallError.ts";
import { ASCDisplayType } from "../ASCDisplayType.ts";
import { ASCScreenshotSetDiff } from "./ASCScreenshotSetDiff.ts";
import { ASCScreenshotSetSyncResult } from "./ASCScreenshotSetSyncResult.ts";
import { ASCScreenshotSyncError } from "./ASCScreenshotSyncError.ts";
import type { ApplyRun } from "./createApplyRun.ts";
import type { WrittenSet } from "./settleDeliveries.ts";
import type { SyncContext } from "./SyncContext.ts";

/** Makes the store's set what the project's is, and looks whether it is so. The look can be repeated. */
export async function applyScreenshotSet(
  { api, writer }: SyncContext,
  run: ApplyRun,
  set: ASCScreenshotSetDiff,
): Promise<WrittenSet> {
  const { signal } = run;
  const setId = set.remoteSetId ?? (await createSet(writer, run, set));

  const removals = ASCScreenshotSetDiff.currentAssets(set).filter(
    ({ status }) => status === "removed",
  );
  const remove = async (items: typeof removals) => {
    for (const { remoteId } of items) {
      run.check();
      run.report(wording("Removing old screenshot from App Store Connect…"));
      run.willWrite();
      await deleteOrGone(api.deleteScreenshot(remoteId));
      run.finishRemoval();
    }
  };
  // A full set takes nothing new. Whatever fits stays until the new screenshots are there.
  const firstRemovals = ASCScreenshotSetDiff.capacityFirstDeletionCount(set);
  await remove(removals.slice(0, firstRemovals));

  const proposed = ASCScreenshotSetDiff.proposedAssets(set);
  const remoteIds = ASCScreenshotSetDiff.currentAssets(set).map(({ remoteId }) => remoteId);
  const order: string[] = [];
  const committedIds = new Set<string>();
  for (const item of proposed) {
    run.check();
    if (item.status !== "new") {
      order.push(item.remoteId);
      continue;
    }
    run.report(wording("Uploading screenshots…"));
    run.willWrite();
    const { file, fileName } = item.localAsset;
    const protectedIds = new Set([...remoteIds, ...order]);
    const id = await writer.upload(file, fileName, setId, protectedIds, signal);
    order.push(id);
    committedIds.add(id);
    run.finishUpload();
  }
  await remove(removals.slice(firstRemovals));

  run.check();
  run.report(wording("Setting screenshot order in App Store Connect…"));
  run.willWrite();
  await api.setScreenshotOrder(setId, order);
  run.finishStep();

  run.check();
  run.report(wording("Verifying screenshots in App Store Connect…"));
  const checksums = proposed.map(({ checksum }) => checksum);
  const moved = ASCScreenshotSetDiff.moveCount(set);
  const look = async () => {
    const deliveries = await writer.verify(setId, { ids: order, checksums, committedIds }, signal);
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
      uploaded: committedIds.size,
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
  return { result, look };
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
