import { type ReactElement, useEffect, useRef, useState } from "react";
import type { Project } from "#domain/project/Project.ts";
import { Icon } from "#page/ui/Icon.tsx";
import { projectPicture } from "./projectPicture.ts";
import styles from "./ProjectThumbnail.module.css";
import { watchVisibility } from "./watchVisibility.ts";

/** The wait after a failure: the machine may have been busy, or the project's file locked. */
const RETRY_MS = 60_000;

/** A card's picture. Each version of a project starts anew, so an older picture hides at once. */
export function ProjectThumbnail({ project }: { readonly project: Project }): ReactElement {
  return <Thumbnail key={`${project.id} ${project.modifiedAt}`} project={project} />;
}

function Thumbnail({ project }: { readonly project: Project }): ReactElement {
  const { id, modifiedAt } = project;
  const box = useRef<HTMLDivElement>(null);
  const [url, setUrl] = useState<string>();

  useEffect(() => {
    let job: AbortController | undefined;
    let retry: ReturnType<typeof setTimeout> | undefined;
    let shown: string | undefined;

    const draw = async () => {
      const current = new AbortController();
      job = current;
      try {
        const png = await projectPicture({ id, modifiedAt }, current.signal);
        if (!png || current.signal.aborted) return;
        shown = URL.createObjectURL(new Blob([png], { type: "image/png" }));
        setUrl(shown);
      } catch (error) {
        if (!current.signal.aborted) {
          console.warn("Project thumbnail could not be rendered", error);
          retry = setTimeout(() => void draw(), RETRY_MS);
        }
      }
    };
    const giveUp = () => {
      clearTimeout(retry);
      job?.abort();
      job = undefined;
    };
    // A card that leaves the window before its picture is there gives up its turn.
    const follow = (visible: boolean) => {
      if (shown) return;
      if (visible && !job) {
        void draw();
      } else if (!visible) {
        giveUp();
      }
    };
    const stopWatching = box.current && watchVisibility(box.current, follow);
    return () => {
      stopWatching?.();
      giveUp();
      if (shown) URL.revokeObjectURL(shown);
    };
  }, [id, modifiedAt]);

  return (
    <div ref={box} aria-hidden className={styles.thumbnail}>
      {url ? (
        <img src={url} alt="" decoding="async" draggable={false} className={styles.picture} />
      ) : (
        <Icon name="duplicate" size={34} />
      )}
    </div>
  );
}
