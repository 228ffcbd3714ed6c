/*
 * Chooses the body of the App Store upload wizard from the flow's store. While work runs and has
 * progress to report, a progress panel takes the place of the step. Otherwise the screen for the
 * current step is drawn, inert for as long as the flow is busy. The plan step also listens to the
 * project's document and tells the flow when it has changed.
 */
import { type ReactElement, useEffect } from "react";
import { useStore } from "zustand";
import { ProjectData } from "#domain/document/ProjectData.ts";
import { UploadProgressPanel } from "#page/features/uploads/UploadProgressPanel.tsx";
import { classes } from "#page/ui/classes.ts";
import type { AppStoreUploadFlow } from "../flow/AppStoreUploadFlow.ts";
import type { AppStoreUploadSettings } from "../flow/AppStoreUploadSettings.ts";
import { ASCMetadataEditor } from "../metadata/ASCMetadataEditor.tsx";
import { ASCRowPlanView } from "../plan/ASCRowPlanView.tsx";
import { ASCScreenshotReview } from "../review/ASCScreenshotReview.tsx";
import { AppStep } from "./AppStep.tsx";
import { DoneStep } from "./DoneStep.tsx";
import { VersionStep } from "./VersionStep.tsx";
import styles from "./wizard.module.css";

interface WizardStepProps extends Pick<AppStoreUploadSettings, "mode" | "store"> {
  readonly flow: AppStoreUploadFlow;
  readonly onClose: () => void;
}

/** What the wizard shows between its head and its buttons. */
export function WizardStep(props: WizardStepProps): ReactElement {
  const { flow } = props;
  const { busy, progress, step } = useStore(flow.store);
  // Both are needed: busy work that has no progress yet leaves the step in view, only inert.
  if (busy && progress) return <UploadProgressPanel progress={progress} />;
  return (
    <div
      inert={busy}
      className={classes(styles.step, step === "editingMetadata" && styles.scrollsItself)}
    >
      <Screen {...props} />
    </div>
  );
}

function Screen({ flow, mode, store, onClose }: WizardStepProps): ReactElement {
  const step = useStore(flow.store, (state) => state.step);
  switch (step) {
    case "pickingApp":
      return <AppStep flow={flow} mode={mode} />;
    case "pickingVersion":
      return <VersionStep flow={flow} mode={mode} />;
    case "editingMetadata": {
      // The base locale is the project's first, or "en" when the list is empty. The document is
      // read once per render here, not subscribed to.
      const { locales } = ProjectData.resolvedLocaleState(store.getState().document);
      return <ASCMetadataEditor flow={flow} baseLocale={locales[0]?.code ?? "en"} />;
    }
    case "configuringPlan":
      return <PlanStep flow={flow} store={store} onClose={onClose} />;
    case "reviewingChanges":
      return <ASCScreenshotReview flow={flow} />;
    case "done":
      return <DoneStep flow={flow} mode={mode} />;
  }
}

/** An agent may edit the project meanwhile: the plan, and the question before the upload, keep up. */
function PlanStep({ flow, store, onClose }: Omit<WizardStepProps, "mode">): ReactElement {
  const document = useStore(store, (state) => state.document);
  const busy = useStore(flow.store, (state) => state.busy);
  useEffect(() => {
    // Skipped while the flow is busy. As busy is a dependency, the effect runs again when the work
    // ends and catches up with a document that changed meanwhile.
    if (!busy) flow.followProject();
  }, [flow, document, busy]);
  return <ASCRowPlanView flow={flow} onRowAdded={onClose} />;
}
