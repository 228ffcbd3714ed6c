import { type ReactElement, useEffect } from "react";
import { useAsync } from "#page/lib/useAsync.ts";
import type { DialogBaseProps } from "#page/ui/useDialogs.tsx";
import { readIndexEntry } from "../readIndexEntry.ts";
import type { UploadProject } from "../UploadProject.ts";
import { GooglePlayWizard } from "./GooglePlayWizard.tsx";

/** Takes the project's screenshots to an app's store listing. */
export function UploadToGooglePlayDialog(
  props: UploadProject & DialogBaseProps,
): ReactElement | null {
  const { project, onClose } = props;
  const account = useAsync(
    () => Promise.all([host.googlePlay.status(), readIndexEntry(project)]),
    [project.id],
  );
  const failure = account.state === "failed" ? account.message : undefined;
  useEffect(() => {
    if (failure === undefined) return;
    console.error("The upload to Google Play couldn't be opened", failure);
    onClose();
  }, [failure, onClose]);

  if (account.state !== "loaded") return null;
  const [status, entry] = account.value;
  return (
    <GooglePlayWizard {...props} {...status} savedPackageName={entry?.googlePlayPackageName} />
  );
}
