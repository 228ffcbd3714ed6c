/*
 * Draws a project as one button with its picture, name, star and time of last change. It keeps no
 * state: a click asks the parent to open the project, and a context menu request hands the parent
 * a point in window coordinates at which to show the menu.
 */
import type { ReactElement } from "react";
import { ReferenceDate } from "#domain/core/ReferenceDate.ts";
import type { Project } from "#domain/project/Project.ts";
import { t } from "#page/lib/interfaceLanguage.ts";
import styles from "./ProjectCard.module.css";
import { ProjectThumbnail } from "./ProjectThumbnail.tsx";

interface ProjectCardProps {
  readonly project: Project;
  /** Takes the focus when it appears, and comes into view with it. */
  readonly hasFocus: boolean;
  readonly onOpen: () => void;
  readonly onMenu: (at: { x: number; y: number }) => void;
}

/**
 * Built once for all cards, since making a formatter costs much more than using it. The undefined
 * locale means the browser's default.
 */
const DATE = new Intl.DateTimeFormat(undefined, { dateStyle: "medium", timeStyle: "short" });

export function ProjectCard(props: ProjectCardProps): ReactElement {
  const { project } = props;
  return (
    <button
      type="button"
      className={styles.card}
      autoFocus={props.hasFocus}
      onClick={props.onOpen}
      onContextMenu={(event) => {
        // Keeps the browser's own context menu from opening as well.
        event.preventDefault();
        props.onMenu(menuPoint(event));
      }}
    >
      <ProjectThumbnail project={project} />
      <span className={styles.text}>
        <span className={styles.title}>
          <span className={styles.name}>{project.name}</span>
          {project.isStarred && (
            <span role="img" aria-label={t("Starred")} className={styles.star}>
              ★
            </span>
          )}
        </span>
        <span className={styles.date}>
          <bdi>{DATE.format(ReferenceDate.toDate(project.modifiedAt))}</bdi>
        </span>
      </span>
    </button>
  );
}

/** The pointer; a menu asked for with the keyboard opens on the card itself. */
function menuPoint(event: React.MouseEvent<HTMLElement>): { x: number; y: number } {
  // Both coordinates must be 0 to count as the keyboard, so a click at x 0, y 40 on the window's
  // edge still uses the pointer.
  if (event.clientX !== 0 || event.clientY !== 0) return { x: event.clientX, y: event.clientY };
  const card = event.currentTarget.getBoundingClientRect();
  return { x: card.left + card.width / 2, y: card.top + card.height / 2 };
}
