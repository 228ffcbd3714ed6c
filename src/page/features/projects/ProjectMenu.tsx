/*
 * Lists the actions for one project at the point where its card was asked for a menu. Opening goes
 * straight to the parent and starring runs through its change handler, while renaming, duplicating
 * and deleting only raise a prompt that does the work later.
 */
import type { ReactElement } from "react";
import type { Project } from "#domain/project/Project.ts";
import { t } from "#page/lib/interfaceLanguage.ts";
import { PointMenu } from "#page/ui/menus/Menu.tsx";
import { MenuSection, TextMenuItem } from "#page/ui/menus/MenuItems.tsx";
import type { Prompt } from "./ProjectPrompt.tsx";

/**
 * The grid holds this as state while a menu is open, so the project is the one from the moment of
 * the click.
 */
export interface OpenMenu {
  readonly project: Project;
  readonly at: { readonly x: number; readonly y: number };
}

interface ProjectMenuProps extends OpenMenu {
  readonly onOpen: (project: Project) => void;
  readonly onPrompt: (prompt: Prompt) => void;
  /**
   * Takes a function rather than a promise, so the parent starts the request itself and can catch
   * its failure.
   */
  readonly onChange: (run: () => Promise<unknown>) => void;
  readonly onClose: () => void;
}

export function ProjectMenu(props: ProjectMenuProps): ReactElement {
  const { project, onPrompt } = props;
  // Sends the opposite of the star that also picks the item's label, so the request matches what
  // the user read.
  const toggleStar = () =>
    props.onChange(() => host.setProjectStarred(project.id, !project.isStarred));
  return (
    <PointMenu
      // English in every interface language.
      label={`${project.name} actions`}
      at={props.at}
      width={180}
      onClose={props.onClose}
    >
      <MenuSection>
        <TextMenuItem onClick={() => props.onOpen(project)}>{t("Open")}</TextMenuItem>
        <TextMenuItem onClick={() => onPrompt({ kind: "rename", project })}>
          {t("Rename…")}
        </TextMenuItem>
        <TextMenuItem onClick={toggleStar}>
          {project.isStarred ? t("Unstar Project") : t("Star Project")}
        </TextMenuItem>
        <TextMenuItem onClick={() => onPrompt({ kind: "duplicate", project })}>
          {t("Duplicate…")}
        </TextMenuItem>
      </MenuSection>
      <MenuSection>
        <TextMenuItem destructive onClick={() => onPrompt({ kind: "delete", project })}>
          {t("Delete…")}
        </TextMenuItem>
      </MenuSection>
    </PointMenu>
  );
}
