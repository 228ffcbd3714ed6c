/*
 * Writes the selected screenshot sets of a plan to App Store Connect and gives one result per set.
 * The plan store is asked first: where it has a result for each selected set, those are returned
 * without taking the lock. Otherwise the sets are checked under the lock and written in turn, and
 * each result is recorded at once, though the store may still refuse its screenshots. The shared
 * deliveries follow those up, and their outcomes replace the provisional results at the end. A
 * failure while writing stops the loop and becomes part of the result.
 */
import { failureWording } from "#domain/core/WordedError.ts";
import { Wording, wording } from "#domain/core/Wording.ts";
import { StoreUploadFailure } from "#domain/store/StoreUploadFailure.ts";
import type { UploadProgress } from "#domain/store/UploadProgress.ts";
import { applyScreenshotSet } from "./applyScreenshotSet.ts";
import type { ASCScreenshotSetDiff } from "./ASCScreenshotSetDiff.ts";
import { ASCScreenshotSetSyncResult } from "./ASCScreenshotSetSyncResult.ts";
import { ASCScreenshotSyncError } from "./ASCScreenshotSyncError.ts";
import type { ASCDocumentStamp } from "./ASCScreenshotSyncPlan.ts";
import type { ASCScreenshotSyncResult } from "./ASCScreenshotSyncResult.ts";
import { checkReviewedSets } from "./checkReviewedSets.ts";
import type { ApplyLock } from "./createApplyLock.ts";
import { createApplyRun } from "./createApplyRun.ts";
import type { ApplyRun, SetChanges } from "./createApplyRun.ts";
import { createDeliveries } from "./createDeliveries.ts";
import { createPatience } from "./createPatience.ts";
import type { PlanStore } from "./createPlanStore.ts";
import { setDetails } from "./setDetails.ts";
import type { SyncContext } from "./SyncContext.ts";

export interface ApplyRequest {
  readonly planId: string;
  readonly setIds: ReadonlySet<string>;
  /** The project as it is now; nothing when there is none any more. */
  readonly currentDocument: () => Promise<ASCDocumentStamp | undefined>;
  readonly signal?: AbortSignal;
  readonly progress?: (progress: UploadProgress) => void;
  readonly setEvents?: (event: ASCSyncSetEvent) => void;
}

/**
 * "finished" is sent once a set is verified, which is not the last word: a screenshot refused
 * later still makes the set failed in the returned result. A set that fails while it is being
 * written gets "started" but no "finished".
 */
export type ASCSyncSetEvent =
  | { readonly kind: "started"; readonly setId: string }
  /** The first change of the store is about to be made. */
  | { readonly kind: "didMutate" }
  | { readonly kind: "finished"; readonly result: ASCScreenshotSetSyncResult };

/**
 * Writes the chosen sets, one after another. It throws only before the first write; after that the
 * result tells what became of each set.
 */
export async function applyScreenshotPlan(
  context: SyncContext,
  plans: PlanStore,
  lock: ApplyLock,
  request: ApplyRequest,
): Promise<ASCScreenshotSyncResult> {
  const { planId, setIds, signal } = request;
  // Without this, zero results would equal zero selected sets below, and an empty choice would
  // come back as done.
  if (setIds.size === 0) throw ASCScreenshotSyncError.noSetsSelected();
  await plans.purge();
  const done = [...setIds].sort().flatMap((setId) => plans.applied(planId, setId) ?? []);
  if (done.length === setIds.size) return { planId, sets: done, didMutate: false };

  return await lock.holding(signal, async () => {
    const { selected, remaining } = await checkReviewedSets(context, plans, request).catch(
      (error: unknown) => {
        context.log("Apply refused", { plan: planId }, error);
        throw error;
      },
    );
    // Read again under the lock, because more sets may have been recorded while this call waited
    // for it.
    const before = selected.flatMap((set) => plans.applied(planId, set.id) ?? []);
    return await writeSets(context, plans, request, remaining, before);
  });
}

async function writeSets(
  context: SyncContext,
  plans: PlanStore,
  { planId, signal, progress, setEvents = () => {} }: ApplyRequest,
  remaining: readonly ASCScreenshotSetDiff[],
  before: readonly ASCScreenshotSetSyncResult[],
): Promise<ASCScreenshotSyncResult> {
  const { log, isDemoMode } = context;
  const run = createApplyRun({
    sets: remaining,
    isDemoMode,
    signal,
    progress,
    onMutation: () => setEvents({ kind: "didMutate" }),
  });
  run.report(wording("Starting screenshot sync…"));
  log("Apply started", {
    plan: planId,
    sets: remaining.length,
    already_applied: before.length,
    screenshots: run.totalScreenshots,
  });

  const deliveries = createDeliveries(context, signal);
  const newPatience = createPatience(context.sleep);
  const failed: ASCScreenshotSetSyncResult[] = [];
  // The set being written, if any. It decides what an error is charged to: one thrown between sets
  // or by settle() adds no failed set here.
  let active: ASCScreenshotSetDiff | undefined;
  try {
    for (const set of remaining) {
      // Checked while `active` is still undefined, so that a throw here leaves the next set as not
      // attempted, not as failed.
      run.check();
      active = set;
      run.enter(set);
      log("Applying set", setDetails(set));
      setEvents({ kind: "started", setId: set.id });
      plans.begin(planId, set.id);
      const applied = await applyScreenshotSet(context, run, set, newPatience, deliveries);
      const { result } = applied;
      plans.finish(planId, result);
      deliveries.add(applied);
      // Cleared only once the result is recorded and handed to the deliveries. If it stayed set, a
      // throw from the callback below would add a second, failed result for the same set.
      active = undefined;
      run.enter(undefined);
      log("Set verified", { set: set.id, uploaded: result.uploaded, removed: result.removed });
      setEvents({ kind: "finished", result });
    }
    await deliveries.settle();
    run.report(wording("Done"));
    await plans.discard(planId);
  } catch (error) {
    log("Apply failed", { plan: planId, set: active?.id ?? "", mutated: run.didMutate() }, error);
    if (active) failed.push(failedSet(active.id, run.changes(), error, run));
    if (ASCScreenshotSyncError.invalidatesPlan(error)) await plans.discard(planId);
  }

  // Each outcome comes with the changes counted for its own set, as the run has moved on since. An
  // error takes back the recorded result through reopen(), or the next apply could return it as
  // done; a newer result overwrites the recorded one.
  const written = [...deliveries.outcomes].map(([{ result, changes }, outcome]) => {
    if (!(outcome instanceof ASCScreenshotSyncError)) {
      plans.finish(planId, outcome);
      return outcome;
    }
    log("Set refused", { set: result.id }, outcome);
    plans.reopen(planId, result.id);
    return failedSet(result.id, changes, outcome, run);
  });
  // With three sets, the first may be refused after it was written, which stops the second
  // halfway: `written` and `failed` then hold one each, and the third, found in neither, is added
  // as not attempted.
  const attempted = [...before, ...written, ...failed];
  const sets = [
    ...attempted,
    ...remaining.filter(({ id }) => !attempted.some((set) => set.id === id)).map(unattemptedSet),
  ];
  log("Apply finished", {
    plan: planId,
    sets: sets.length,
    verified: sets.filter(({ verified }) => verified).length,
    mutated: run.didMutate(),
  });
  return { planId, sets, didMutate: run.didMutate() };
}

const NOTHING_DONE = { uploaded: 0, removed: 0, moved: 0, preserved: 0, verified: false };

function failedSet(
  id: string,
  changes: SetChanges,
  error: unknown,
  run: ApplyRun,
): ASCScreenshotSetSyncResult {
  const failure = StoreUploadFailure.classify(error);
  const reason = explain(error, failure);
  const deletedIds = error instanceof ASCScreenshotSyncError ? error.deletedIds : [];
  // Refused uploads that were deleted again must not count as uploaded: of A and B, with A refused
  // and deleted, `uploaded` is 1.
  const { uploadedIds, removed } = run.without(changes, deletedIds);
  return ASCScreenshotSetSyncResult.make({
    ...NOTHING_DONE,
    uploaded: uploadedIds.length,
    removed,
    id,
    error: run.didMutate()
      ? wording(
          "%@ Changes already made in App Store Connect were not reverted.",
          Wording.sentence(reason),
        )
      : reason,
    failure,
  });
}

function explain(error: unknown, failure: StoreUploadFailure): Wording {
  if (failure.kind === "cancelled") return wording("Screenshot sync was cancelled.");
  if (failure.errorCode === 429) {
    return wording(
      "App Store Connect is rate limiting this account. Wait a few minutes, then run the sync again — screenshot sets that already finished will be skipped.",
    );
  }
  return failureWording(error);
}

function unattemptedSet({ id }: ASCScreenshotSetDiff): ASCScreenshotSetSyncResult {
  return ASCScreenshotSetSyncResult.make({
    ...NOTHING_DONE,
    id,
    error: wording("Not attempted because an earlier screenshot set failed."),
    state: "not_attempted",
  });
}
