import { type ReactElement, useEffect } from "react";
import { type Project, sameId } from "#domain/project/Project.ts";
import { ProjectIndex } from "#domain/project/ProjectIndex.ts";
import { useAsync } from "#page/lib/useAsync.ts";
import type { DialogBaseProps } from "#page/ui/useDialogs.tsx";
import type { UploadProject } from "../UploadProject.ts";
import { GooglePlayWizard } from "./GooglePlayWizard.tsx";

/** Takes the project's screenshots to an app's store listing. */
export function UploadToGooglePlayDialog(
  props: UploadProject & DialogBaseProps,
): ReactElement | null {
  const { project, onClose } = props;
  const account = useAsync(
    () => Promise.all([host.googlePlay.status(), savedPackageName(project)]),
    [project.id],
  );
  const hasFailed = account.state === "failed";
  useEffect(() => {
    if (hasFailed) onClose();
  }, [hasFailed, onClose]);

  if (account.state !== "loaded") return null;
  const [status, packageName] = account.value;
  return <GooglePlayWizard {...props} {...status} savedPackageName={packageName} />;
}

/** An upload or an agent may have changed it since the project was opened. */
async function savedPackageName({ id }: Project): Promise<string | undefined> {
  const index = ProjectIndex.fromFile(await host.readProjectIndex());
  return index.projects.find((project) => sameId(project.id, id))?.googlePlayPackageName;
}
