/*
 * Decides what opens when the user uploads to Google Play: the wizard, or a request for a service
 * account. It first reads the host's status and the project's index entry together, and draws
 * nothing until both have come. If either fails, the error is logged and the dialog closes.
 */
import { type ReactElement, useEffect, useState } from "react";
import { t } from "#page/lib/interfaceLanguage.ts";
import { useAsync } from "#page/lib/useAsync.ts";
import type { DialogBaseProps } from "#page/ui/useDialogs.tsx";
import { MissingAccount } from "../MissingAccount.tsx";
import { readIndexEntry } from "../readIndexEntry.ts";
import type { UploadProject } from "../UploadProject.ts";
import { GooglePlayWizard } from "./GooglePlayWizard.tsx";

/** Takes the project's screenshots to an app's store listing. */
export function UploadToGooglePlayDialog(
  props: UploadProject & DialogBaseProps,
): ReactElement | null {
  const { project, onClose } = props;
  // Counts the looks at the account. Raising it changes the dependencies below, so the status is
  // read again after the user has imported a key.
  const [look, setLook] = useState(1);
  const account = useAsync(
    () => Promise.all([host.googlePlay.status(), readIndexEntry(project)]),
    [project.id, look],
  );
  const failure = account.state === "failed" ? account.message : undefined;
  // Closing changes the owner's state, so it waits for an effect instead of happening during the
  // draw.
  useEffect(() => {
    if (failure === undefined) return;
    console.error("The upload to Google Play couldn't be opened", failure);
    onClose();
  }, [failure, onClose]);

  if (account.state !== "loaded") return null;
  const [status, entry] = account.value;
  // Demo mode goes on without a service account.
  if (!status.isDemoMode && !status.hasServiceAccount) {
    return (
      <MissingAccount
        title={t("Upload to Google Play")}
        subtitle={t("Enter the app's package name")}
        heading={t("Google Play service account required")}
        advice={t("Import your service account JSON key in Settings → Google Play.")}
        onNext={() => setLook(look + 1)}
        onClose={onClose}
      />
    );
  }
  return (
    <GooglePlayWizard {...props} {...status} savedPackageName={entry?.googlePlayPackageName} />
  );
}
