/*
 * Keeps the list of upload destinations, with a plan per project row, in the flow's shared state.
 * A rebuild reads the store and plans the rows anew, while edits to the project replan from the
 * destinations and page names already held. Edits to a single row replace its plan in the state
 * without any reading. Actions that change the project or create locales first finish that change,
 * then rebuild, and only then adjust what the rebuild produced.
 */
import { ASCMetadataEditing } from "#domain/appStoreConnect/metadata/ASCMetadataEditing.ts";
import { ASCDisplayType } from "#domain/appStoreConnect/ASCDisplayType.ts";
import { ASCAppStoreVersionAttributes } from "#domain/appStoreConnect/records/ASCAppStoreVersion.ts";
import { AppStoreConnectUploadValidator } from "#domain/appStoreConnect/uploadPlan/AppStoreConnectUploadValidator.ts";
import { ASCDestinationPlan } from "#domain/appStoreConnect/uploadPlan/ASCDestinationPlan.ts";
import { ASCDuoReadiness } from "#domain/appStoreConnect/uploadPlan/ASCDuoReadiness.ts";
import { ASCListingConsistency } from "#domain/appStoreConnect/uploadPlan/ASCListingConsistency.ts";
import type { ASCRowPlan } from "#domain/appStoreConnect/uploadPlan/ASCRowPlan.ts";
import type { ASCIssueFix } from "#domain/appStoreConnect/uploadPlan/ASCUploadIssue.ts";
import type { PageNames } from "#domain/appStoreConnect/uploadPlan/defaultEnabledRowIds.ts";
import { ASCWatchSizeConsistency } from "#domain/appStoreConnect/uploadPlan/ASCWatchSizeConsistency.ts";
import { unlessAborted } from "#domain/core/unlessAborted.ts";
import { UploadIssue } from "#domain/store/UploadIssue.ts";
import { overflowUploadIssues } from "#render/templates/textOverflow.ts";
import type { FlowDestinations } from "./AppStoreUploadFlow.ts";
import type { ExperimentChoices } from "./createExperimentChoices.ts";
import type { FlowContext } from "./createFlowContext.ts";
import { createMissingLocales } from "./createMissingLocales.ts";
import type { RemoteCounts } from "./createRemoteCounts.ts";
import { planRows } from "./planRows.ts";
import { readDestinations } from "./readDestinations.ts";
import { readTexts } from "./readTexts.ts";

interface Destinations {
  readonly actions: FlowDestinations;
  /** Makes the destinations anew from the project and the store. */
  readonly rebuild: (signal: AbortSignal) => Promise<void>;
}

/** What receives the upload, and which rows go to it. */
export function createDestinations(
  context: FlowContext,
  experimentChoices: ExperimentChoices,
  remoteCounts: RemoteCounts,
): Destinations {
  const { get, set, run, data, store: editor, isDemoMode } = context;

  // The page names of the latest finished rebuild, kept so that `followProject` can plan rows
  // without asking the store again.
  let page: PageNames = { allNames: [] };

  async function rebuild(signal: AbortSignal): Promise<void> {
    // The document is taken once, so the overflow check and the row plans describe the same
    // project even if it is edited during the waits.
    const document = data();
    const reading = readDestinations({ ...context, experimentChoices, signal });
    // A store that doesn't answer keeps nobody from cancelling.
    const found = await unlessAborted(reading, signal);
    const overflow = await overflowUploadIssues(document, context.loader);
    // The overflow check isn't given the signal, so an abort during it is noticed only here,
    // before anything is written.
    signal.throwIfAborted();
    page = found.page;
    set({ destinations: planRows(document, found, context), overflow });
    remoteCounts.reload();
  }

  const updateRow: FlowDestinations["updateRow"] = (destinationId, rowId, edit) =>
    set({
      destinations: get().destinations.map((destination) =>
        destination.id === destinationId ? withRow(destination, rowId, edit) : destination,
      ),
    });

  const actions: FlowDestinations = {
    configure: () =>
      run(async (signal) => {
        await rebuild(signal);
        set({ step: "configuringPlan" });
      }),

    issues() {
      const { destinations, overflow, remoteCounts: counts, countsLoading } = get();
      const found = [
        ...AppStoreConnectUploadValidator.validate(destinations, isDemoMode),
        ...overflow,
      ];
      // The checks below compare with the store's counts. While those are loading, just the issues
      // that need no counts are returned.
      if (countsLoading) return found;
      const ofStore = destinations.flatMap((destination) =>
        [
          ASCDuoReadiness.issue(destination, counts),
          ASCWatchSizeConsistency.remoteConflictIssue(destination, counts),
        ]
          .filter((issue) => issue !== undefined)
          .map((issue) => UploadIssue.scoped(issue, ASCDestinationPlan.title(destination))),
      );
      return [...found, ...ofStore];
    },

    listingIssues(destination, rowPlan) {
      const { apps, appId, remoteCounts: counts, countsLoading } = get();
      if (countsLoading) return [];
      // Without a matching app the fallback object leaves `primaryLocale` undefined instead of
      // throwing.
      const { primaryLocale } = apps.find(({ app }) => app.id === appId)?.app.attributes ?? {};
      return ASCListingConsistency.issues(rowPlan, destination, counts, primaryLocale);
    },

    followProject() {
      const { busy, destinations } = get();
      const { document } = editor.getState();
      // The current destinations stand in for a fresh reading. While a run is busy nothing is
      // replanned.
      if (!busy) set({ destinations: planRows(document, { destinations, page }, context) });
    },

    updateRow,
    fixIssue: (fix) => updateRow(fix.destinationId, fix.rowId, (plan) => fixed(plan, fix)),

    async addCreativeRow(displayType) {
      await editor.getState().settled();
      // The new row is found by difference: with ids a and b before and a, b and c after, c is the
      // one to focus. Earlier edits are settled first so that their rows aren't taken for new
      // ones. If no id is new, the result is false.
      const before = new Set(editor.getState().document.rows.map(({ id }) => id));
      editor.getState().addCreativeAssetRow(displayType);
      await editor.getState().flush();
      const added = editor.getState().document.rows.find(({ id }) => !before.has(id));
      if (added) editor.getState().focusRow(added.id);
      return added !== undefined;
    },

    excludedCreativeRows: () =>
      editor.getState().document.rows.filter((row) => {
        // A size without a detected type is left out, even if its row is excluded.
        const type = ASCDisplayType.detect(row.templateWidth, row.templateHeight);
        return row.excludeFromAppStoreConnect && type && ASCDisplayType.isCreativeAsset(type);
      }),

    includeInUpload: (rowId) =>
      run(async (signal) => {
        editor.getState().updateRow(rowId, "Include in App Store Connect", (row) => ({
          ...row,
          excludeFromAppStoreConnect: false,
        }));
        // The edit has to settle before the rebuild, and the row is switched on last, because the
        // rebuild replaces the destinations and would discard a change made to them earlier.
        await editor.getState().settled();
        await rebuild(signal);
        set({
          destinations: get().destinations.map((destination) =>
            withRow(destination, rowId, (plan) => onWhereItFits(plan, destination)),
          ),
        });
      }),

    createLocales: (destinationId, projectCode) =>
      run(async (signal) => {
        const destination = get().destinations.find(({ id }) => id === destinationId);
        // An unknown destination or a treatment's localization ends the run without creating
        // anything.
        if (!destination || destination.parentKind === "treatmentLocalization") return;
        await createMissingLocales(context, destination, projectCode, signal);
        signal.throwIfAborted();
        await rebuild(signal);
        const { metadata } = get();
        // Texts are read again only if metadata was loaded before. The new locales are then added
        // to that metadata.
        if (!metadata) return;
        const stored = await readTexts(context, signal);
        set({ metadata: ASCMetadataEditing.addingLocales(metadata, stored) });
      }),
  };
  return { actions, rebuild };
}

/**
 * Returns a new destination and leaves the given one untouched. An id that matches no row plan
 * changes no plan.
 */
function withRow(
  destination: ASCDestinationPlan,
  rowId: string,
  edit: (plan: ASCRowPlan) => ASCRowPlan,
): ASCDestinationPlan {
  const rowPlans = destination.rowPlans.map((plan) => (plan.id === rowId ? edit(plan) : plan));
  return { ...destination, rowPlans };
}

/**
 * Every action other than `useDetectedAssetType` is handled as a locale fix. For the code "de"
 * with candidates 1 and 2, the target is enabled and both ids are selected, replacing its former
 * selection. Targets with other codes, or without candidates to select, stay as they are.
 */
function fixed(plan: ASCRowPlan, fix: ASCIssueFix): ASCRowPlan {
  if (fix.action === "useDetectedAssetType") {
    const { detectedAssetType } = plan;
    // The override is set along with the selection, so both name the detected type.
    return {
      ...plan,
      selectedAssetType: detectedAssetType,
      selectionOverride: detectedAssetType,
    };
  }
  const localeTargets = plan.localeTargets.map((target) => {
    const { appLocaleCode, candidates } = target;
    if (!fix.appLocaleCodes.includes(appLocaleCode) || candidates.length === 0) return target;
    const selectedASCLocalizationIds = new Set(candidates.map(({ id }) => id));
    return { ...target, isEnabled: true, selectedASCLocalizationIds };
  });
  return { ...plan, localeTargets };
}

/** The plan is on, unless another row that is on fills a place that this one would. */
function onWhereItFits(plan: ASCRowPlan, { version, rowPlans }: ASCDestinationPlan): ASCRowPlan {
  const type = plan.selectedAssetType;
  const platform = ASCAppStoreVersionAttributes.ascPlatform(version.attributes);
  // Without a type, or with one the version's platform doesn't accept, the plan keeps the
  // `isEnabled` it came with.
  if (!type || !ASCDisplayType.acceptsPlatform(type, platform)) return plan;
  // Only other enabled rows count, so the plan can't block itself, and rows without a type take no
  // slot.
  const taken = rowPlans
    .filter(({ id, isEnabled }) => isEnabled && id !== plan.id)
    .flatMap(({ selectedAssetType }) => selectedAssetType ?? [])
    .flatMap(ASCDisplayType.uploadSlotKeys);
  // One shared slot is enough to keep the row off: if this type fills slots A and B and an enabled
  // row holds B, `isEnabled` becomes false, even if the plan was on before.
  const isEnabled = !ASCDisplayType.uploadSlotKeys(type).some((slot) => taken.includes(slot));
  return { ...plan, isEnabled };
}
