import { ASCDisplayType } from "#domain/appStoreConnect/ASCDisplayType.ts";
import { ASCExperimentDestination } from "#domain/appStoreConnect/experiments/ASCExperimentDestination.ts";
import type { ASCUploadTarget } from "#domain/appStoreConnect/ASCUploadTarget.ts";
import { ASCScreenshotSetDiff } from "#domain/appStoreConnect/screenshotSync/ASCScreenshotSetDiff.ts";
import type { ASCSyncStrategy } from "#domain/appStoreConnect/screenshotSync/ASCScreenshotSetDiff.ts";
import type { ASCScreenshotSyncPlan } from "#domain/appStoreConnect/screenshotSync/ASCScreenshotSyncPlan.ts";
import { ASCSyncBuildProgress } from "#domain/appStoreConnect/screenshotSync/ASCSyncBuildProgress.ts";
import { ASCRowPlans } from "#domain/appStoreConnect/uploadPlan/ASCRowPlans.ts";
import { unlessAborted } from "#domain/core/unlessAborted.ts";
import { WordedError } from "#domain/core/WordedError.ts";
import { wording } from "#domain/core/Wording.ts";
import { UploadIssue } from "#domain/store/UploadIssue.ts";
import { appStoreScreenshotRenderer } from "#page/lib/appStoreConnect/appStoreScreenshotRenderer.ts";
import { ascDocumentStamp } from "#page/lib/appStoreConnect/ascDocumentStamp.ts";
import { drawAhead } from "#page/lib/appStoreConnect/drawAhead.ts";
import type { FlowDestinations, FlowSync } from "./AppStoreUploadFlow.ts";
import { type ApplyParts, applyPrepared } from "./applyPrepared.ts";
import type { FlowContext } from "./createFlowContext.ts";

interface SyncParts extends ApplyParts {
  readonly rebuild: (signal: AbortSignal) => Promise<void>;
  readonly issues: FlowDestinations["issues"];
}

/** Leads from the plan of rows to changed screenshots, by way of a review or without one. */
export function createSync(context: FlowContext, parts: SyncParts) {
  const { get, set, run, data, sync, project, loader, cache, ensureMode, showProgress } = context;
  const { experimentChoices, remoteCounts, rebuild, issues, uploaded } = parts;

  /** The files that were drawn for the plan go with it. */
  async function dropPlan(): Promise<void> {
    const { plan } = get();
    set({ plan: undefined, selectedSets: new Set() });
    if (plan) await sync.discardPlan(plan.id);
  }

  /** A review compares with what a treatment has: a new one has nothing yet. */
  function canReview(): boolean {
    const { destinations, surface, experiment } = get();
    const hasScreenshots = ASCRowPlans.targets(destinations).some(isScreenshots);
    return (
      hasScreenshots && (surface !== "experiment" || ASCExperimentDestination.canReview(experiment))
    );
  }

  /** Leaves the plan in the state; none where only the asset library receives something. */
  async function prepare(
    strategy: ASCSyncStrategy,
    needsPreviews: boolean,
    signal: AbortSignal,
  ): Promise<void> {
    const progress = showProgress(signal);
    progress({ totalSteps: 0, completedSteps: 0, currentLabel: wording("Preparing…") });
    await ensureMode();
    signal.throwIfAborted();
    if (needsPreviews && !canReview()) {
      throw new WordedError(
        wording(
          "Review Changes is available when replacing an existing treatment. Upload to create a new one.",
        ),
      );
    }
    await dropPlan();
    await rebuild(signal);
    await unlessAborted(remoteCounts.settled(), signal);
    if (UploadIssue.hasErrors(issues())) {
      throw new WordedError(wording("Fix the preflight errors before reviewing changes."));
    }
    const targets = await resolveTargets(signal);

    const document = data();
    const stamp = ascDocumentStamp(project.id, document);
    set({ preparedTargets: targets, preparedRevision: stamp.revision, creativeAssetCount: 0 });
    const screenshots = targets.filter(isScreenshots);
    if (screenshots.length === 0) return;
    const ended = new AbortController();
    const stop = AbortSignal.any([signal, ended.signal]);
    void drawAhead(screenshots, document, loader, cache, stop);
    const building = sync.buildPlan({
      appId: get().appId,
      targets: screenshots,
      document: stamp,
      render: appStoreScreenshotRenderer(document, loader, cache),
      strategy,
      needsPreviews,
      signal,
      progress: (built) => progress(ASCSyncBuildProgress.uploadProgress(built)),
    });
    const plan = await building.finally(() => ended.abort());
    if (signal.aborted) await sync.discardPlan(plan.id);
    signal.throwIfAborted();
    const selectedSets = changedSets(plan);
    set({ plan, selectedSets, step: "reviewingChanges", result: undefined });
  }

  /** What the destinations receive; an experiment is made ready for it. */
  async function resolveTargets(signal: AbortSignal): Promise<readonly ASCUploadTarget[]> {
    const { destinations, surface, appId } = get();
    const targets = ASCRowPlans.targets(destinations);
    if (targets.length === 0)
      throw new WordedError(wording("Select at least one row and App Store locale."));
    if (surface !== "experiment") return targets;
    showProgress(signal)({
      totalSteps: 0,
      completedSteps: 0,
      currentLabel: wording("Preparing experiment…"),
    });
    const resolved = await experimentChoices.resolve(targets, appId, signal);
    const destinationName = ASCExperimentDestination.title(get().experiment);
    set({
      destinations: get().destinations.map((destination) => ({ ...destination, destinationName })),
    });
    return resolved;
  }

  const apply = (signal: AbortSignal) =>
    applyPrepared(context, { experimentChoices, remoteCounts, uploaded }, signal);

  async function direct(strategy: ASCSyncStrategy, signal: AbortSignal): Promise<void> {
    await prepare(strategy, false, signal);
    const { plan, selectedSets, preparedTargets } = get();
    if (!plan) return apply(signal);
    if (plan.sets.some(({ canApply }) => !canApply)) {
      throw new WordedError(
        wording("Some screenshot sets need attention. Refresh the review before syncing."),
      );
    }
    if (selectedSets.size > 0 || !preparedTargets.every(isScreenshots)) return apply(signal);
    set({ step: "done", result: { planId: plan.id, sets: [], didMutate: false } });
    uploaded();
  }

  const actions: FlowSync = {
    canReview,
    review: (strategy = "reconcile") => run((signal) => prepare(strategy, true, signal)),
    direct: (strategy) => run((signal) => direct(strategy, signal)),
    selectSet(setId, selected) {
      const { busy, plan, selectedSets } = get();
      if (busy || (selected && !(plan && changedSets(plan).has(setId)))) return;
      const others = [...selectedSets].filter((id) => id !== setId);
      set({ selectedSets: new Set(selected ? [...others, setId] : others) });
    },
    selectAllChanged() {
      const { busy, plan } = get();
      if (!busy && plan) set({ selectedSets: changedSets(plan) });
    },
    deselectAll() {
      if (!get().busy) set({ selectedSets: new Set() });
    },
    apply: () => run(apply),
  };
  return { actions, dropPlan };
}

const isScreenshots = ({ displayType }: ASCUploadTarget): boolean =>
  !ASCDisplayType.isCreativeAsset(displayType);

/** The sets that an apply would change, and can. */
function changedSets({ sets }: ASCScreenshotSyncPlan): ReadonlySet<string> {
  const changed = sets.filter((set) => set.canApply && ASCScreenshotSetDiff.isChanged(set));
  return new Set(changed.map(({ id }) => id));
}
