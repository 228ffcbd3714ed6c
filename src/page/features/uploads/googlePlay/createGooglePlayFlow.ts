import { createStore } from "zustand/vanilla";
import { type Wording, wording } from "#domain/core/Wording.ts";
import type { LocaleState } from "#domain/document/LocaleState.ts";
import type { ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";
import {
  GooglePlayUploadError,
  GooglePlayUploadText,
} from "#domain/googlePlay/GooglePlayUploadError.ts";
import {
  DEMO_PACKAGE_NAME,
  EXAMPLE_PACKAGE_NAME,
  GooglePlayUploadValidator,
  type GPUploadIssue,
} from "#domain/googlePlay/GooglePlayUploadValidator.ts";
import {
  type GPLocaleTarget,
  type GPRowPlan,
  GPRowPlans,
  type GPUploadTarget,
} from "#domain/googlePlay/GPRowPlans.ts";
import type { GPScreenshotCounts } from "#domain/googlePlay/GPScreenshotCounts.ts";
import { GPUploadCounts } from "#domain/googlePlay/GPUploadCounts.ts";
import { StoreRowPlan } from "#domain/store/StoreRowPlan.ts";
import { StoreUploadFailure } from "#domain/store/StoreUploadFailure.ts";
import { UploadIssue } from "#domain/store/UploadIssue.ts";
import type { UploadProgress } from "#domain/store/UploadProgress.ts";
import { createRemoteCounts } from "./createRemoteCounts.ts";
import {
  failureDetails,
  failureNotice,
  failureSummary,
  verificationFailureMessage,
} from "./googlePlayFailures.ts";
import { type GooglePlayFlowState, INITIAL_STATE } from "./GooglePlayFlowState.ts";

/** All that the flow needs of the project, the host and the store. */
export interface GooglePlayFlowPorts {
  isDemoMode(): boolean;
  /** The rows of the document as it is now, like its languages. */
  rows(): readonly ScreenshotRow[];
  localeState(): LocaleState;
  /** The package that belongs to the project. */
  savedPackageName(): string | undefined;
  rememberPackageName(name: string): void;
  rememberRecentPackage(name: string): void;
  /** Fails with a `StoreCallError` when the service account doesn't reach the app. */
  verifyPackage(name: string): Promise<void>;
  screenshotCounts(name: string, languages: readonly string[]): Promise<GPScreenshotCounts>;
  /** Whether the changes went to review. */
  upload(
    packageName: string,
    targets: readonly GPUploadTarget[],
    sendForReview: boolean,
    onProgress: (progress: UploadProgress) => void,
    signal: AbortSignal,
  ): Promise<boolean>;
  notify(title: string, body: Wording): void;
  recordReviewSuccess?(): void;
}

export type GooglePlayFlow = ReturnType<typeof createGooglePlayFlow>;

/** The way from a package name to an upload, apart from the screens that show it. */
export function createGooglePlayFlow(ports: GooglePlayFlowPorts) {
  const store = createStore<GooglePlayFlowState>(() => INITIAL_STATE);
  const { getState: state, setState: set } = store;
  const remoteCounts = createRemoteCounts(ports.screenshotCounts, (counts) =>
    set({ remoteCounts: counts }),
  );
  let hasUploaded = false;
  let uploading: AbortController | undefined;
  /** The action that runs, or the last one: a late answer to an earlier one changes nothing. */
  let currentAction = 0;

  const fail = (errorMessage: Wording, errorDetails?: readonly Wording[]) =>
    set({ errorMessage, errorDetails });
  const clearError = () => set({ errorMessage: undefined, errorDetails: undefined });
  const reloadCounts = () => void remoteCounts.reload(state().packageName, state().rowPlans);

  function startAction(): () => boolean {
    currentAction += 1;
    const action = currentAction;
    set({ isBusy: true });
    return () => action === currentAction;
  }

  function setPackageName(packageName: string): void {
    if (packageName === state().packageName) return;
    set({ packageName, verification: { kind: "unverified" } });
  }

  /**
   * The store can't be asked whether an app exists: the check opens an edit there and discards it.
   * So it runs only when the user goes on, never while a name is typed.
   */
  async function verifyPackage(): Promise<void> {
    if (state().isBusy) return;
    const packageName = state().packageName.trim();
    if (!GooglePlayUploadValidator.isValidPackageName(packageName)) {
      const reason = wording(
        "That isn't a valid package name. It looks like %@.",
        EXAMPLE_PACKAGE_NAME,
      );
      set({ verification: { kind: "failed", reason } });
      return;
    }
    const isCurrent = startAction();
    set({ verification: { kind: "verifying" } });
    const verification = await ports.verifyPackage(packageName).then(
      () => ({ kind: "verified", packageName }) as const,
      (error: unknown) => ({ kind: "failed", reason: verificationFailureMessage(error) }) as const,
    );
    if (!isCurrent()) return;
    if (state().packageName.trim() === packageName) set({ verification });
    set({ isBusy: false });
  }

  async function continueToPlan(): Promise<void> {
    if (state().isBusy || state().step !== "enteringPackage") return;
    setPackageName(state().packageName.trim());
    const { packageName } = state();
    if (packageName === "") return;
    if (state().verification.kind !== "verified") await verifyPackage();
    if (state().verification.kind !== "verified" || state().packageName !== packageName) return;
    if (!ports.isDemoMode()) {
      ports.rememberPackageName(packageName);
      ports.rememberRecentPackage(packageName);
    }
    clearError();
    const rowPlans = GPRowPlans.make(ports.rows(), ports.localeState(), state().rowPlans);
    set({ rowPlans, step: "configuringPlan" });
    reloadCounts();
  }

  function goBack(): void {
    const { isBusy, step } = state();
    if (isBusy) return;
    clearError();
    if (step !== "done") return set({ step: "enteringPackage" });
    set({ summary: undefined, step: "configuringPlan" });
    reloadCounts();
  }

  /** Catches the plan up with the document; false when that left nothing of what was reviewed. */
  function reconcilePlans(): boolean {
    const reviewed = state().rowPlans;
    const rebuilt = GPRowPlans.make(ports.rows(), ports.localeState(), reviewed);
    const rowPlans = StoreRowPlan.reconciling(reviewed, rebuilt);
    set({ rowPlans });
    return !StoreRowPlan.reconcileEmptied(reviewed, rowPlans);
  }

  function validationIssues(): readonly GPUploadIssue[] {
    const { packageName, rowPlans, remoteCounts: counts } = state();
    return GooglePlayUploadValidator.validate(packageName, rowPlans, ports.isDemoMode(), counts);
  }
  const uploadTargets = () => GPRowPlans.uploadTargets(state().rowPlans);

  async function startUpload(): Promise<void> {
    if (state().isBusy || state().step !== "configuringPlan") return;
    clearError();
    if (!reconcilePlans()) return fail(GooglePlayUploadText.ROWS_REMOVED);
    if (UploadIssue.hasErrors(validationIssues())) {
      return fail(wording("Fix the preflight errors before uploading."));
    }
    const targets = uploadTargets();
    if (targets.length === 0) return fail(wording("No rows × languages are selected."));

    const isCurrent = startAction();
    const packageName = state().packageName.trim();
    const { sendForReview } = state();
    const counts = GPUploadCounts.of(targets);
    remoteCounts.cancel();
    const controller = new AbortController();
    uploading = controller;
    set({ progress: undefined, step: "uploading" });
    const showProgress = (progress: UploadProgress) => {
      if (isCurrent()) set({ progress });
    };
    try {
      const sentForReview = await ports.upload(
        packageName,
        targets,
        sendForReview,
        showProgress,
        controller.signal,
      );
      ports.notify("Upload complete", GPUploadCounts.text(counts));
      if (!isCurrent()) return;
      hasUploaded = true;
      set({ summary: { counts, packageName, sentForReview }, step: "done" });
    } catch (error) {
      const isCancelled = StoreUploadFailure.classify(error).kind === "cancelled";
      const isUnknown = GooglePlayUploadError.isOutcomeUnknown(error);
      if (!isCancelled) {
        ports.notify(isUnknown ? "Upload to Google Play" : "Upload failed", failureSummary(error));
      }
      if (!isCurrent()) return;
      fail(failureNotice(error), isCancelled ? undefined : failureDetails(error, packageName));
      set({ step: "configuringPlan" });
      reloadCounts();
    } finally {
      if (isCurrent()) set({ isBusy: false, isCancelling: false });
      if (uploading === controller) uploading = undefined;
    }
  }

  return {
    store,
    validationIssues,
    uploadTargets,
    plannedCounts: () => GPUploadCounts.of(uploadTargets()),

    prefillPackageName(): void {
      if (state().packageName !== "") return;
      setPackageName(ports.savedPackageName() ?? (ports.isDemoMode() ? DEMO_PACKAGE_NAME : ""));
    },
    setPackageName,
    setSendForReview: (sendForReview: boolean) => set({ sendForReview }),
    updatePlan(id: string, edit: (plan: GPRowPlan) => GPRowPlan): void {
      set({ rowPlans: state().rowPlans.map((plan) => (plan.id === id ? edit(plan) : plan)) });
    },
    /** Turns off the languages in which the app has no store listing. */
    leaveOutUnlisted(): void {
      const { rowPlans, remoteCounts: counts } = state();
      const isUnlisted = ({ playLanguageCode = "" }: GPLocaleTarget) =>
        counts[playLanguageCode] === null;
      set({
        rowPlans: rowPlans.map((plan) => ({
          ...plan,
          localeTargets: plan.localeTargets.map((target) =>
            isUnlisted(target) ? { ...target, isEnabled: false } : target,
          ),
        })),
      });
    },
    /** Asks the store again where a listing was missing: the user may have added it meanwhile. */
    reloadCounts,
    verifyPackage,
    continueToPlan,
    goBack,
    reconcilePlans,
    startUpload,
    /** What is on its way to the store is cut short, except for a commit: that is waited for. */
    cancelUpload(): void {
      if (!uploading) return;
      set({ isCancelling: true });
      uploading.abort();
    },

    /** Ends all that runs. May be called again, and the flow used again after it. */
    tearDown(): void {
      if (hasUploaded && !ports.isDemoMode()) ports.recordReviewSuccess?.();
      hasUploaded = false;
      currentAction += 1;
      set({ isBusy: false, isCancelling: false, ...(uploading && { step: "configuringPlan" }) });
      remoteCounts.cancel();
      uploading?.abort();
    },
  };
}
