/*
 * Joins the parts of the wizard around one shared context and returns them as a single object.
 * Destinations are built from the experiment choices and the remote counts, and sync then takes
 * all of these plus `rebuild` and `issues`, so the order of construction matters. Navigation goes
 * through `step` in the shared state, and moving back or changing the surface drops the current
 * plan first. An upload sets a flag that is read when the flow is disposed.
 */
import { ascExperimentApi } from "#page/lib/appStoreConnect/ascExperimentApi.ts";
import type { AppStoreUploadFlow } from "./AppStoreUploadFlow.ts";
import type { AppStoreUploadFlowState, AppStoreUploadStep } from "./AppStoreUploadFlowState.ts";
import type { AppStoreUploadSettings } from "./AppStoreUploadSettings.ts";
import { createAppChoices } from "./createAppChoices.ts";
import { createDestinations } from "./createDestinations.ts";
import { createExperimentChoices } from "./createExperimentChoices.ts";
import { createFlowContext } from "./createFlowContext.ts";
import { createMetadataSteps } from "./createMetadataSteps.ts";
import { createRemoteCounts } from "./createRemoteCounts.ts";
import { createSync } from "./createSync.ts";

/** The model of one opening of the wizard. */
export function createAppStoreUploadFlow(settings: AppStoreUploadSettings): AppStoreUploadFlow {
  const { context, flowStore, cancel, open, close } = createFlowContext(settings);
  const { get, set, ensureMode, isDemoMode, mode, cache } = context;
  let hasUploaded = false;

  const experimentChoices = createExperimentChoices({
    read: () => get().experiment,
    write: (patch) => set({ experiment: { ...get().experiment, ...patch } }),
    api: ascExperimentApi(isDemoMode),
    ensureMode,
  });
  const remoteCounts = createRemoteCounts(context);
  const { actions: destinations, rebuild } = createDestinations(
    context,
    experimentChoices,
    remoteCounts,
  );
  const sync = createSync(context, {
    experimentChoices,
    remoteCounts,
    rebuild,
    issues: destinations.issues,
    uploaded() {
      hasUploaded = true;
      void cache.clear();
    },
  });

  return {
    store: flowStore,
    ...createAppChoices(context, experimentChoices),
    ...createMetadataSteps(context, async (signal) => {
      // The step changes after the rebuild has finished, so a rebuild that throws or is aborted
      // leaves the wizard on its current step.
      await rebuild(signal);
      set({ step: "configuringPlan" });
    }),
    ...destinations,
    ...sync.actions,

    activate: open,
    selectSurface(surface) {
      if (get().busy) return;
      // Pending counts and the plan belong to the old surface, so both are dropped before the
      // state they relate to is emptied.
      remoteCounts.cancel();
      void sync.dropPlan();
      set({ surface, destinations: [], remoteCounts: {}, metadata: undefined, result: undefined });
    },
    back() {
      void sync.dropPlan();
      // `previousStep` gets the state from before this update, while the check below reads the
      // step that the update has set.
      set({
        error: undefined,
        result: undefined,
        metadataSummary: undefined,
        creativeAssetCount: 0,
        step: previousStep(get(), mode),
      });
      // The store may have other screenshots by now.
      if (get().step === "configuringPlan") remoteCounts.reload();
    },
    cancel,
    dispose() {
      // Success is recorded at most once per upload: the flag is reset right after, so a second
      // dispose records nothing.
      if (hasUploaded && !isDemoMode) settings.recordReviewSuccess?.();
      hasUploaded = false;
      experimentChoices.cancelReads();
      remoteCounts.cancel();
      void sync.dropPlan();
      close();
      void cache.clear();
    },
  };
}

/**
 * With `done`, metadata mode returns to `editingMetadata` whatever the surface, and otherwise an
 * experiment returns to `pickingVersion`. `pickingApp` maps to itself, so going back from there
 * stays put.
 */
function previousStep(
  { step, surface }: AppStoreUploadFlowState,
  mode: AppStoreUploadSettings["mode"],
): AppStoreUploadStep {
  switch (step) {
    case "done":
      if (mode === "metadata") return "editingMetadata";
      return surface === "experiment" ? "pickingVersion" : "configuringPlan";
    case "reviewingChanges":
      return "configuringPlan";
    case "configuringPlan":
      return surface === "version" ? "editingMetadata" : "pickingVersion";
    case "editingMetadata":
      return "pickingVersion";
    case "pickingVersion":
    case "pickingApp":
      return "pickingApp";
  }
}
