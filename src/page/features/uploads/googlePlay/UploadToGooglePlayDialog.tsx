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
  const hasFailed = account.state === "failed";
  useEffect(() => {
    if (hasFailed) onClose();
  }, [hasFailed, onClose]);

  if (account.state !== "loaded") return null;
  const [status, entry] = account.value;
  return (
    <GooglePlayWizard {...props} {...status} savedPackageName={entry?.googlePlayPackageName} />
  );
}
