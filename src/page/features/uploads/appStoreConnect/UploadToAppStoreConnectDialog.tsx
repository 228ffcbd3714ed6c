import { type ReactElement, useState } from "react";
import { AppStoreConnectStatus } from "#domain/appStoreConnect/AppStoreConnectStatus.ts";
import type { ASCFlowMode } from "#domain/appStoreConnect/uploadPlan/ASCFlowMode.ts";
import { failureWording } from "#domain/core/WordedError.ts";
import { recordReviewSuccess } from "#page/features/review/reviewPrompts.ts";
import { t } from "#page/lib/interfaceLanguage.ts";
import { useAsync } from "#page/lib/useAsync.ts";
import { Button } from "#page/ui/Button.tsx";
import type { DialogBaseProps } from "#page/ui/useDialogs.tsx";
import { MissingAccount } from "../MissingAccount.tsx";
import { readIndexEntry } from "../readIndexEntry.ts";
import { StoreWizard } from "../StoreWizard.tsx";
import { StoreWizardFooter } from "../StoreWizardFooter.tsx";
import type { AppStoreUploadSettings } from "./flow/AppStoreUploadSettings.ts";
import { UploadWizard } from "./wizard/UploadWizard.tsx";
import { wizardTitle } from "./wizard/wizardTitle.ts";

interface UploadToAppStoreConnectDialogProps
  extends DialogBaseProps, Pick<AppStoreUploadSettings, "project" | "store" | "loader"> {
  readonly mode: ASCFlowMode;
}

/** Takes the project's screenshots, or its listing's texts, to an app in App Store Connect. */
export function UploadToAppStoreConnectDialog(
  props: UploadToAppStoreConnectDialogProps,
): ReactElement {
  const { project, mode, onClose } = props;
  const [look, setLook] = useState(1);
  const account = useAsync(() => readAccount(props), [project.id, look]);
  const answer = account.state === "loaded" ? account.value : undefined;
  if (answer?.status && !AppStoreConnectStatus.isConfigured(answer.status)) {
    return (
      <MissingAccount
        title={wizardTitle(mode)}
        subtitle={t("Choose an app")}
        heading={t("App Store Connect API key required")}
        advice={t("Add your Issuer ID, Key ID, and .p8 key in Settings → App Store Connect.")}
        onNext={() => setLook(look + 1)}
        onClose={onClose}
      />
    );
  }
  if (answer?.status) {
    return (
      <UploadWizard
        {...props}
        savedAppId={answer.savedAppId}
        isDemoMode={answer.status.isDemoMode}
        recordReviewSuccess={recordReviewSuccess}
      />
    );
  }
  return (
    <StoreWizard
      title={wizardTitle(mode)}
      subtitle={t("Checking App Store Connect")}
      icon="upload"
      isBusy={!answer}
      onDismiss={onClose}
      footer={
        <StoreWizardFooter
          error={answer?.failure}
          actions={<Button onClick={onClose}>{t("Cancel")}</Button>}
        />
      }
    >
      {t("Loading settings…")}
    </StoreWizard>
  );
}

async function readAccount({ project, store }: UploadToAppStoreConnectDialogProps) {
  try {
    const [status, entry] = await Promise.all([
      host.appStoreConnect.status(),
      readIndexEntry(project),
      // The plan shows all that was edited before.
      store.getState().settled(),
    ]);
    return { status, savedAppId: entry?.ascAppId };
  } catch (error) {
    return { failure: failureWording(error) };
  }
}
