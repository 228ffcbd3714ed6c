/*
 * Runs the App Store upload as a wizard: it creates the flow, loads it, and draws the frame, the
 * current step and the buttons from the flow's store. The flow owns the step and the data, while
 * this component holds only which question is open: the one before a write, or the one before
 * texts are lost. Back, close and dismiss go through `askToLeave`, and the write through
 * `UploadConfirmation`.
 */
import { type ReactElement, useEffect, useState } from "react";
import { useStore } from "zustand";
import { ASCMetadataEditing } from "#domain/appStoreConnect/metadata/ASCMetadataEditing.ts";
import type { Wording } from "#domain/core/Wording.ts";
import { StringMap } from "#domain/core/StringMap.ts";
import { DemoModeBanner, StoreWizard } from "#page/features/uploads/StoreWizard.tsx";
import { StoreWizardFooter } from "#page/features/uploads/StoreWizardFooter.tsx";
import { t } from "#page/lib/interfaceLanguage.ts";
import { stillRunning, useUnfinishedWork } from "#page/lib/unfinishedWork.ts";
import { Button } from "#page/ui/Button.tsx";
import { ConfirmDialog } from "#page/ui/ConfirmDialog.tsx";
import { Icon } from "#page/ui/Icon.tsx";
import { ASCUploadLogButton } from "../ASCUploadLogButton.tsx";
import type { AppStoreUploadSettings } from "../flow/AppStoreUploadSettings.ts";
import type {
  AppStoreUploadFlowState,
  AppStoreUploadStep,
} from "../flow/AppStoreUploadFlowState.ts";
import { createAppStoreUploadFlow } from "../flow/createAppStoreUploadFlow.ts";
import { type Confirmation, UploadConfirmation } from "./UploadConfirmation.tsx";
import { WizardActions } from "./WizardActions.tsx";
import { WizardStep } from "./WizardStep.tsx";
import { wizardTitle } from "./wizardTitle.ts";

interface UploadWizardProps extends AppStoreUploadSettings {
  readonly onClose: () => void;
}

/**
 * English keys for each step. For `pickingVersion` this one holds only for the version surface;
 * `subtitleOf` words the others.
 */
const SUBTITLES: Readonly<Record<AppStoreUploadStep, string>> = {
  pickingApp: "Choose an app",
  pickingVersion: "Choose versions",
  editingMetadata: "Review listing text",
  configuringPlan: "Choose what to upload",
  reviewingChanges: "Review screenshot changes",
  done: "All done",
};

/** Each opening has a flow of its own, which is shown here step by step. */
export function UploadWizard(props: UploadWizardProps): ReactElement {
  const { mode, isDemoMode, onClose } = props;
  // The initializer runs on the first render only, so later changes of the props don't reach the
  // flow.
  const [flow] = useState(() => createAppStoreUploadFlow(props));
  // The flow is activated before it loads and disposed of on unmount. React's strict mode runs
  // effect, cleanup and effect again on the same flow in development, so `activate` has to work
  // after a `dispose`.
  useEffect(() => {
    flow.activate();
    void flow.load();
    return () => flow.dispose();
  }, [flow]);
  const state = useStore(flow.store);
  const { step, busy, progress, error, metadata } = state;
  const [confirmation, setConfirmation] = useState<Confirmation>();
  // Where the user was heading when the question came up, kept so that `discard` can go on there.
  // Undefined means that no question is open.
  const [leaving, setLeaving] = useState<"back" | "close">();

  // Serves as flag and as text: it is set only while the listing texts have edits that weren't
  // sent.
  const unsent = metadata && ASCMetadataEditing.hasChanges(metadata) ? unsentTexts() : undefined;
  // `busy` alone also covers work without progress, such as a load. Only work that reports
  // progress blocks the dismissal and counts as unfinished.
  const isRunning = busy && progress !== undefined;
  // Unsent texts come before a running upload when both hold, as only one notice can be given.
  useUnfinishedWork(unsent ?? (isRunning ? stillRunning(wizardTitle(mode)) : undefined));

  const leave = (way: "back" | "close") => (way === "back" ? flow.back() : onClose());
  /** Asks first when texts would be lost. */
  const askToLeave = (way: "back" | "close") => {
    if (unsent) setLeaving(way);
    else leave(way);
  };
  const close = () => askToLeave("close");
  const discard = () => {
    // Replaces the edits with an empty set before leaving, so that no unsent texts are left to ask
    // about. `leave` is called directly, since `askToLeave` would still see the `unsent` of this
    // render and ask again.
    flow.editMetadata(() => ASCMetadataEditing.build([], StringMap.empty(), []));
    if (leaving) leave(leaving);
  };

  // `onDismiss` is left out while an upload reports progress, so stopping it is left to the Cancel
  // button. The first step has no Back button, as nothing comes before it.
  return (
    <StoreWizard
      title={wizardTitle(mode)}
      subtitle={subtitleOf(state)}
      icon="upload"
      step={step}
      isBusy={busy}
      onDismiss={isRunning ? undefined : close}
      banner={
        isDemoMode && (
          <DemoModeBanner
            message={t(
              "Sample apps and a simulated screenshot sync. Nothing is sent to App Store Connect.",
            )}
          />
        )
      }
      footer={
        <StoreWizardFooter
          error={error}
          notice={noticeOf(state)}
          errorAction={<ASCUploadLogButton />}
          back={
            step !== "pickingApp" && (
              <Button disabled={busy} onClick={() => askToLeave("back")}>
                <Icon name="chevronLeft" />
                {t("Back")}
              </Button>
            )
          }
          actions={
            <WizardActions flow={flow} mode={mode} onClose={close} onConfirm={setConfirmation} />
          }
        />
      }
    >
      <WizardStep {...props} flow={flow} />
      {confirmation && (
        <UploadConfirmation
          flow={flow}
          kind={confirmation}
          onClose={() => setConfirmation(undefined)}
        />
      )}
      {leaving && (
        <ConfirmDialog
          {...unsentTexts()}
          onConfirm={discard}
          onClose={() => setLeaving(undefined)}
        />
      )}
    </StoreWizard>
  );
}

/** Why the texts can't be saved, and once they are, what was left out. */
function noticeOf(state: AppStoreUploadFlowState): Wording | undefined {
  const { step, metadata, metadataSummary } = state;
  // The same check that keeps the save button disabled, so the footer gives the reason for it.
  if (step === "editingMetadata") return metadata && ASCMetadataEditing.tooLong(metadata);
  // The steps that can follow a save: the plan in screenshots mode, or the end. In other steps the
  // notice of the save isn't shown.
  const isAfterTexts = step === "configuringPlan" || step === "done";
  return isAfterTexts ? metadataSummary?.notice : undefined;
}

/**
 * A function and not a constant, so that `t` runs in the language of the moment.
 */
const unsentTexts = () => ({
  title: t("Discard metadata edits?"),
  message: t(
    "Unsaved listing text will be lost. Changes already saved to App Store Connect are kept.",
  ),
  confirmLabel: t("Discard"),
});

/**
 * Cancelling goes before everything else. After that only `pickingVersion` depends on the surface:
 * with "experiment" it asks for the experiment and treatment, and with "customPage" for the page.
 */
function subtitleOf({ step, surface, isCancelling }: AppStoreUploadFlowState): string {
  if (isCancelling) return t("Cancelling…");
  if (step !== "pickingVersion" || surface === "version") return t(SUBTITLES[step]);
  return surface === "experiment"
    ? t("Choose the experiment and treatment")
    : t("Choose the custom product page");
}
