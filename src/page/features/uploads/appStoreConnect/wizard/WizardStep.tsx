import type { ReactElement } from "react";
import { useStore } from "zustand";
import { ProjectData } from "#domain/document/ProjectData.ts";
import { UploadProgressPanel } from "#page/features/uploads/UploadProgressPanel.tsx";
import { t } from "#page/lib/interfaceLanguage.ts";
import { classes } from "#page/ui/classes.ts";
import { Icon } from "#page/ui/Icon.tsx";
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
  /** The store can be asked: there is a key, or it is the demo's. */
  readonly isConfigured: boolean;
  readonly onClose: () => void;
}

/** What the wizard shows between its head and its buttons. */
export function WizardStep(props: WizardStepProps): ReactElement {
  const { flow, isConfigured } = props;
  const { busy, progress, step } = useStore(flow.store);
  if (!isConfigured) return <MissingKey />;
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
      const { locales } = ProjectData.resolvedLocaleState(store.getState().document);
      return <ASCMetadataEditor flow={flow} baseLocale={locales[0]?.code ?? "en"} />;
    }
    case "configuringPlan":
      return <ASCRowPlanView flow={flow} onRowAdded={onClose} />;
    case "reviewingChanges":
      return <ASCScreenshotReview flow={flow} />;
    case "done":
      return <DoneStep flow={flow} mode={mode} />;
  }
}

function MissingKey(): ReactElement {
  return (
    <div className={styles.notice}>
      <Icon name="key" size={28} />
      <h3 className={styles.heading}>{t("App Store Connect API key required")}</h3>
      <p className={styles.muted}>
        {t("Add your Issuer ID, Key ID, and .p8 key in Settings → App Store Connect.")}
      </p>
    </div>
  );
}
