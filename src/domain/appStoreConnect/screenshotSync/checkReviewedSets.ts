/*
 * Decides whether the selected sets of a reviewed plan may still be written. The plan is looked up
 * and compared with the project, then each set that isn't done yet has its drawn files verified
 * and its store side read again. The project is checked once more at the end, because all that
 * reading takes time. Nothing is written here: the caller gets the sets to work on, or an error
 * that tells what went stale.
 */
import { unlessAborted } from "#domain/core/unlessAborted.ts";
import { wording } from "#domain/core/Wording.ts";
import { storeMap } from "#domain/store/storeMap.ts";
import type { UploadProgress } from "#domain/store/UploadProgress.ts";
import { ASCScreenshotSetDiff } from "./ASCScreenshotSetDiff.ts";
import { ASCScreenshotSyncError } from "./ASCScreenshotSyncError.ts";
import type { ASCDocumentStamp } from "./ASCScreenshotSyncPlan.ts";
import type { PlanStore, ReviewedPlan } from "./createPlanStore.ts";
import { createRemoteSetReader } from "./createRemoteSetReader.ts";
import type { SyncContext } from "./SyncContext.ts";

interface Selection {
  readonly planId: string;
  /**
   * Each id must belong to a set of the plan that can be applied and has changes. An empty
   * selection passes and leaves nothing to do.
   */
  readonly setIds: ReadonlySet<string>;
  /** The project as it is now; nothing when there is none any more. */
  readonly currentDocument: () => Promise<ASCDocumentStamp | undefined>;
  readonly signal?: AbortSignal;
  readonly progress?: (progress: UploadProgress) => void;
}

interface CheckedSets {
  readonly reviewed: ReviewedPlan;
  readonly selected: readonly ASCScreenshotSetDiff[];
  /** The selected sets that aren't done yet. */
  readonly remaining: readonly ASCScreenshotSetDiff[];
}

/** Refuses what is no longer as it was reviewed: project, drawn files or the store's sets. */
export async function checkReviewedSets(
  context: SyncContext,
  plans: PlanStore,
  { planId, setIds, currentDocument, signal, progress = () => {} }: Selection,
): Promise<CheckedSets> {
  const reviewed = validPlan(context, plans, planId, await currentDocument());
  const selected = reviewed.plan.sets.filter(({ id }) => setIds.has(id));
  const canApply = selected.every((set) => set.canApply && ASCScreenshotSetDiff.isChanged(set));
  // Unknown ids drop out in the filter, so they show only in the count: three ids of which the
  // plan has two give 2 against 3.
  if (selected.length !== setIds.size || !canApply) {
    throw ASCScreenshotSyncError.invalidPlan(
      wording("One or more selected screenshot sets cannot be applied."),
    );
  }
  // A set that was applied no longer looks as it did in the review, so checking it again would
  // wrongly report it as stale.
  const remaining = selected.filter(({ id }) => !plans.applied(planId, id));
  const readRemoteSet = createRemoteSetReader(context);
  for (const set of remaining) {
    signal?.throwIfAborted();
    progress({
      totalSteps: 0,
      completedSteps: 0,
      currentLabel: wording("Checking existing screenshots in App Store Connect…"),
    });
    await checkFiles(context, set);
    // The demo has no set in the store to compare, but its files have been verified like the
    // others.
    if (reviewed.isDemoMode) continue;
    const reading = readRemoteSet(ASCScreenshotSetDiff.parent(set), set.displayType);
    const remote = await unlessAborted(reading, signal);
    const fingerprint = ASCScreenshotSetDiff.remoteFingerprint(remote.screenshots);
    // The id tells when another set has taken the place of the reviewed one, even if it shows the
    // same screenshots.
    if (remote.id !== set.remoteSetId || fingerprint !== set.remoteFingerprint) {
      const label = ASCScreenshotSetDiff.label(set);
      // After an earlier attempt the difference may be that attempt's own doing, so the error is a
      // different one from that for a change made elsewhere.
      throw plans.wasAttempted(planId, set.id)
        ? ASCScreenshotSyncError.partiallyAppliedSet(label)
        : ASCScreenshotSyncError.staleRemote(label);
    }
  }
  // The project may have changed while the store was read.
  validPlan(context, plans, planId, await currentDocument());
  return { reviewed, selected, remaining };
}

/**
 * Runs before and after the store is read. A plan whose expiry equals the current time counts as
 * expired.
 */
function validPlan(
  { clock, isDemoMode }: SyncContext,
  plans: PlanStore,
  planId: string,
  current: ASCDocumentStamp | undefined,
): ReviewedPlan {
  const reviewed = plans.reviewed(planId);
  if (!reviewed) throw ASCScreenshotSyncError.planNotFound();
  if (reviewed.plan.expiresAt <= clock()) throw ASCScreenshotSyncError.planExpired();
  const { projectId, revision } = reviewed.document;
  // A project that is gone gives undefined here and is refused as stale, like one with another
  // revision.
  if (current?.projectId !== projectId || current.revision !== revision) {
    throw ASCScreenshotSyncError.staleProject();
  }
  if (isDemoMode() !== reviewed.isDemoMode) {
    throw ASCScreenshotSyncError.invalidPlan(
      wording("Demo mode changed after review. Refresh before syncing."),
    );
  }
  return reviewed;
}

async function checkFiles({ files }: SyncContext, set: ASCScreenshotSetDiff): Promise<void> {
  const proposed = ASCScreenshotSetDiff.proposedAssets(set);
  const isIntact = await storeMap(proposed, ({ localAsset }) => files.verify(localAsset.file));
  // When all files are intact the index is -1, which gives undefined and ends the check. Otherwise
  // the first damaged file is the one that is named.
  const changed = proposed[isIntact.indexOf(false)];
  if (!changed) return;
  throw ASCScreenshotSyncError.invalidPlan(
    wording(
      "The cached reviewed bytes for %@ changed or are unavailable. Refresh before syncing.",
      changed.localAsset.fileName || wording("a screenshot"),
    ),
  );
}
