import { type ReactElement, useEffect, useState } from "react";
import { Wording } from "#domain/core/Wording.ts";
import type { Project } from "#domain/project/Project.ts";
import { createResourceLoader } from "#render/resources/ResourceLoader.ts";
import { message, t } from "#page/lib/interfaceLanguage.ts";
import { useAsync } from "#page/lib/useAsync.ts";
import { Editor } from "./Editor.tsx";
import { type OpenProject, openProject } from "./openProject.ts";
import { Shell } from "./Shell.tsx";
import styles from "./Shell.module.css";

interface ProjectScreenProps {
  /** Another record of the same project when its name changes. */
  readonly project: Project;
  /** Told of the project while its editor shows, and of none afterwards. */
  readonly onOpenChange: (open: OpenProject | undefined) => void;
  /** Told the reason why the project can't be shown. */
  readonly onFailure?: (message: string) => void;
  readonly onBack: () => void;
  /** Told of the project that is to be shown in place of this one. */
  readonly onReplace: (project: Project) => void;
}

/** The screen of one project: it reads the project, then shows its editor. */
export function ProjectScreen(props: ProjectScreenProps): ReactElement {
  const { id, name } = props.project;
  const [loader] = useState(() => createResourceLoader(id, () => host.listProjectResources(id)));
  useEffect(() => {
    loader.activate();
    return loader.deactivate;
  }, [loader]);
  const opening = useAsync(() => openProject(id, name, loader), [id, loader]);

  const failure = opening.state === "failed" ? opening.message : undefined;
  const { onFailure } = props;
  useEffect(() => {
    if (failure !== undefined) onFailure?.(failure);
  }, [failure, onFailure]);

  if (opening.state === "loaded") {
    return <Editor {...props} store={opening.value} loader={loader} />;
  }
  return (
    <Shell title={name} onBack={props.onBack}>
      {failure !== undefined && (
        <p className={styles.failure}>
          {t("Couldn't open the project: ") + message(Wording.of(failure))}
        </p>
      )}
    </Shell>
  );
}
