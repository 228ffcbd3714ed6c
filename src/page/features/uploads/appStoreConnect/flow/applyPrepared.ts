import { ASCDisplayType } from "#domain/appStoreConnect/ASCDisplayType.ts";
import { ASCExperimentDestination } from "#domain/appStoreConnect/experiments/ASCExperimentDestination.ts";
import type { ASCUploadTarget } from "#domain/appStoreConnect/ASCUploadTarget.ts";
import { ASCScreenshotSyncResult } from "#domain/appStoreConnect/screenshotSync/ASCScreenshotSyncResult.ts";
import { failureWording, WordedError } from "#domain/core/WordedError.ts";
import { wording } from "#domain/core/Wording.ts";
import type { ProjectData } from "#domain/document/ProjectData.ts";
import { ascDocumentStamp } from "#page/lib/appStoreConnect/ascDocumentStamp.ts";
import { uploadCreativeAssets } from "#page/lib/appStoreConnect/uploadCreativeAssets.ts";
import type { FlowContext } from "./createFlowContext.ts";
import type { ExperimentChoices } from "./createExperimentChoices.ts";
import type { RemoteCounts } from "./createRemoteCounts.ts";

export interface ApplyParts {
  readonly experimentChoices: ExperimentChoices;
  readonly remoteCounts: RemoteCounts;
  /** Hears of each upload that reached its end. */
  readonly uploaded: () => void;
}

/** Uploads what was prepared, as long as nothing has changed since: first the chosen sets. */
export async function applyPrepared(
  context: FlowContext,
  { experimentChoices, remoteCounts, uploaded }: ApplyParts,
  signal: AbortSignal,
): Promise<void> {
  const { get, set, data, project, sync, ensureMode } = context;
  const { plan, selectedSets, preparedTargets, preparedRevision, surface } = get();
  const creative = preparedTargets.filter(({ displayType }) =>
    ASCDisplayType.isCreativeAsset(displayType),
  );
  if ((!plan || selectedSets.size === 0) && creative.length === 0) return;
  const document = data();
  if (ascDocumentStamp(project.id, document).revision !== preparedRevision) {
    throw new WordedError(wording("The project changed after review. Refresh before uploading."));
  }
  await ensureMode(wording("Demo mode changed after review. Close and reopen this wizard."));
  if (surface === "experiment") {
    await experimentChoices.refresh(signal);
    const reason = ASCExperimentDestination.blockingReason(get().experiment);
    if (reason) throw new WordedError(reason);
  }
  signal.throwIfAborted();

  if (plan) sync.retainPlan(plan.id);
  try {
    const result = await applySets(context, signal);
    set({ result });
    if (!ASCScreenshotSyncResult.succeeded(result)) {
      const done = new Set(result.sets.filter(({ verified }) => verified).map(({ id }) => id));
      // Another try is about the rest.
      set({ selectedSets: new Set([...get().selectedSets].filter((id) => !done.has(id))) });
      const failure = result.sets.find(({ error }) => error !== undefined)?.error;
      throw new WordedError(
        failure ?? wording("Screenshot sync did not complete. Refresh the review to continue."),
      );
    }
    const creativeAssetCount = await uploadCreative(context, document, creative, signal).catch(
      (error: unknown) => {
        if (context.isCurrent(signal)) {
          set({ step: "configuringPlan" });
          remoteCounts.reload();
        }
        throw new WordedError(
          wording("Could not upload the header and search assets: %@", failureWording(error)),
        );
      },
    );
    // Cancelled, it may end well all the same, but the user has gone on by then.
    if (!context.isCurrent(signal)) return;
    set({ step: "done", creativeAssetCount });
    const isCreativeOnly = result.sets.length === 0 && creativeAssetCount > 0;
    host.notify(
      isCreativeOnly ? "Header and search assets uploaded" : "Screenshot sync complete",
      wording("Review and publish your changes in App Store Connect."),
    );
    uploaded();
  } finally {
    if (plan) await sync.releasePlan(plan.id);
  }
}

async function applySets(
  { get, data, project, sync, showProgress }: FlowContext,
  signal: AbortSignal,
): Promise<ASCScreenshotSyncResult> {
  const { plan, selectedSets } = get();
  if (!plan || selectedSets.size === 0) {
    return { planId: plan?.id ?? "", sets: [], didMutate: false };
  }
  return sync.apply({
    planId: plan.id,
    setIds: selectedSets,
    signal,
    progress: showProgress(signal),
    currentDocument: async () => ascDocumentStamp(project.id, data()),
  });
}

async function uploadCreative(
  { get, loader, cache, isDemoMode: demo, showProgress }: FlowContext,
  data: ProjectData,
  targets: readonly ASCUploadTarget[],
  signal: AbortSignal,
): Promise<number> {
  const { appId } = get();
  const progress = showProgress(signal);
  const settings = { appId, targets, data, loader, cache, demo, signal, progress };
  return (await uploadCreativeAssets(settings)).placements;
}
