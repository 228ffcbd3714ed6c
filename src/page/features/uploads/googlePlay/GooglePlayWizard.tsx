/*
 * Takes an upload to Google Play from the package name to the result. One flow, made on the first
 * render, keeps its state in its own store; the frame, the step's body and the primary button read
 * it there and call the flow back. Next continues to the plan, while Upload only opens a question,
 * and confirming that starts the upload. The flow and the render cache belong to this component,
 * which tears them down when it unmounts.
 */
import { type ReactElement, useEffect, useState } from "react";
import { useStore } from "zustand";
import type { Wording } from "#domain/core/Wording.ts";
import { GooglePlayUploadValidator } from "#domain/googlePlay/GooglePlayUploadValidator.ts";
import { GPUploadCounts } from "#domain/googlePlay/GPUploadCounts.ts";
import { UploadIssue } from "#domain/store/UploadIssue.ts";
import { inSense, message, t } from "#page/lib/interfaceLanguage.ts";
import { createStoreRenderCache } from "#page/lib/stores/createStoreRenderCache.ts";
import { stillRunning, useUnfinishedWork } from "#page/lib/unfinishedWork.ts";
import { Button } from "#page/ui/Button.tsx";
import { ConfirmDialog } from "#page/ui/ConfirmDialog.tsx";
import { Icon } from "#page/ui/Icon.tsx";
import { DemoModeBanner, StoreWizard } from "../StoreWizard.tsx";
import { StoreWizardFooter } from "../StoreWizardFooter.tsx";
import { UploadFailureDetails } from "../UploadFailureDetails.tsx";
import { UploadProgressPanel } from "../UploadProgressPanel.tsx";
import type { UploadProject } from "../UploadProject.ts";
import { createGooglePlayFlow, type GooglePlayFlow } from "./createGooglePlayFlow.ts";
import { DoneStep } from "./DoneStep.tsx";
import type { GooglePlayStep } from "./GooglePlayFlowState.ts";
import { googlePlayPorts } from "./googlePlayPorts.ts";
import { PackageStep } from "./PackageStep.tsx";
import { PlanStep } from "./PlanStep.tsx";

interface GooglePlayWizardProps extends UploadProject {
  readonly isDemoMode: boolean;
  readonly savedPackageName: string | undefined;
  readonly onClose: () => void;
}

const SUBTITLES: Readonly<Record<GooglePlayStep, string>> = {
  enteringPackage: "Enter the app's package name",
  configuringPlan: "Choose what to upload",
  uploading: "Uploading screenshots…",
  done: "All done",
};

export function GooglePlayWizard(props: GooglePlayWizardProps): ReactElement {
  const { store, loader, isDemoMode, onClose } = props;
  // State with an initialiser keeps one cache for the component's whole life; a different loader
  // in later props isn't taken up.
  const [cache] = useState(() => createStoreRenderCache(loader));
  // The ports get the props of the first render, and later ones don't reach them. The name is
  // filled in before the first read of the store, so the first page already shows it.
  const [flow] = useState(() => {
    const created = createGooglePlayFlow(googlePlayPorts({ ...props, cache }));
    created.prefillPackageName();
    return created;
  });
  // Strict mode runs this cleanup once right after mounting and then goes on with the same flow
  // and cache, so both have to stay usable after it.
  useEffect(
    () => () => {
      flow.tearDown();
      void cache.clear();
    },
    [flow, cache],
  );
  const { step, isBusy, isCancelling, errorMessage, errorDetails } = useStore(flow.store);
  const title = t("Upload to Google Play");
  // Reported only during the upload itself; checking a package doesn't count as unfinished work.
  useUnfinishedWork(step === "uploading" ? stillRunning(title) : undefined);
  const [isConfirming, setIsConfirming] = useState(false);
  const [details, setDetails] = useState<readonly Wording[]>();

  // Unmounting tears the flow down again, so tearDown has to bear a second call.
  const close = () => {
    flow.tearDown();
    onClose();
  };
  const back = (
    <Button disabled={isBusy} onClick={flow.goBack}>
      <Icon name="chevronLeft" />
      {t("Back")}
    </Button>
  );
  // During an upload the frame gets no dismiss handler, and Cancel Upload replaces the closing
  // button. The error's details are copied into state when opened, so they stay readable if the
  // flow's error changes; without details the message itself serves as the only paragraph.
  return (
    <StoreWizard
      title={title}
      subtitle={isCancelling ? t("Cancelling…") : t(SUBTITLES[step])}
      icon="upload"
      step={step}
      isBusy={isBusy}
      onDismiss={step === "uploading" ? undefined : close}
      banner={
        isDemoMode && (
          <DemoModeBanner
            message={t("A simulated upload against sample data. Nothing is sent to Google Play.")}
          />
        )
      }
      footer={
        <StoreWizardFooter
          error={errorMessage}
          onErrorDetails={() => setDetails(errorDetails ?? (errorMessage ? [errorMessage] : []))}
          back={(step === "configuringPlan" || step === "done") && back}
          actions={
            <>
              {step === "uploading" ? (
                <Button disabled={isCancelling} onClick={flow.cancelUpload}>
                  {isCancelling ? t("Cancelling…") : t("Cancel Upload")}
                </Button>
              ) : (
                <Button onClick={close}>{step === "done" ? t("Close") : t("Cancel")}</Button>
              )}
              <PrimaryButton flow={flow} onUpload={() => setIsConfirming(true)} />
            </>
          }
        />
      }
    >
      <Step flow={flow} store={store} loader={loader} />
      {isConfirming && (
        <ConfirmDialog
          title={title}
          message={confirmationMessage(flow)}
          confirmLabel={t("Upload")}
          onConfirm={() => void flow.startUpload()}
          onClose={() => setIsConfirming(false)}
        />
      )}
      {details !== undefined && (
        <UploadFailureDetails details={details} onClose={() => setDetails(undefined)} />
      )}
    </StoreWizard>
  );
}

interface StepProps extends Pick<UploadProject, "store" | "loader"> {
  readonly flow: GooglePlayFlow;
}

/**
 * Subscribes to the step and the progress alone. Progress may still be undefined when the upload
 * page appears, and the panel gets it as it is.
 */
function Step({ flow, store, loader }: StepProps): ReactElement {
  const step = useStore(flow.store, (state) => state.step);
  const progress = useStore(flow.store, (state) => state.progress);
  switch (step) {
    case "enteringPackage":
      return <PackageStep flow={flow} />;
    case "configuringPlan":
      return <PlanStep flow={flow} store={store} loader={loader} />;
    case "uploading":
      return <UploadProgressPanel progress={progress} />;
    case "done":
      return <DoneStep flow={flow} />;
  }
}

interface PrimaryButtonProps {
  readonly flow: GooglePlayFlow;
  readonly onUpload: () => void;
}

/** What leads to the next step. */
function PrimaryButton({ flow, onUpload }: PrimaryButtonProps): ReactElement | null {
  // Takes the whole state on purpose of freshness: validationIssues is a plain call on the flow,
  // asked again only when this renders.
  const { step, isBusy, packageName } = useStore(flow.store);
  if (step === "enteringPackage") {
    // The state holds the name as typed, so spaces around it are cut before the check and don't
    // disable the button.
    const isValid = GooglePlayUploadValidator.isValidPackageName(packageName.trim());
    return (
      <Button
        look="primary"
        disabled={!isValid || isBusy}
        onClick={() => void flow.continueToPlan()}
      >
        {inSense("Next", "step")}
      </Button>
    );
  }
  // While uploading and when done there is no next step, so only the closing or cancelling button
  // is left.
  if (step !== "configuringPlan") return null;
  // Issues that aren't errors leave the button enabled.
  const isBlocked = isBusy || UploadIssue.hasErrors(flow.validationIssues());
  return (
    <Button look="primary" disabled={isBlocked} onClick={onUpload}>
      {t("Upload")}
    </Button>
  );
}

/**
 * Reads the flow anew at each render, so an open question follows the project: three templates in
 * two languages give "6 screenshots across 2 languages.", and 4 once a template is removed. The
 * first pattern only adds the full stop, and the blank lines separate the paragraphs.
 */
function confirmationMessage(flow: GooglePlayFlow): string {
  return [
    t("%@.", message(GPUploadCounts.text(flow.plannedCounts()))),
    t(
      "Every screenshot currently on the listing for the selected languages and image types is deleted and replaced.",
    ),
    flow.store.getState().sendForReview
      ? t("The changes are sent to Google Play review when the edit is committed.")
      : t(
          "The changes are saved as an un-reviewed draft. Send them for review from the Play Console.",
        ),
  ].join("\n\n");
}
