/*
 * Turns a prompt raised by the menu into the matching dialog and, once confirmed, into a call that
 * changes the project. The work goes to the parent's change handler as a function, so failures and
 * the reload are dealt with there and not in the dialogs.
 */
import type { ReactElement } from "react";
import { Project } from "#domain/project/Project.ts";
import { t } from "#page/lib/interfaceLanguage.ts";
import { removeProject } from "#page/lib/removeProject.ts";
import { withProjectAccess } from "#page/lib/withProjectAccess.ts";
import { ConfirmDialog } from "#page/ui/ConfirmDialog.tsx";
import { ProjectNameDialog } from "./ProjectNameDialog.tsx";

export interface Prompt {
  /**
   * Selects the dialog below; a new kind needs a case there, or the function would end without an
   * element.
   */
  readonly kind: "rename" | "duplicate" | "delete";
  readonly project: Project;
}

interface ProjectPromptProps extends Prompt {
  readonly onChange: (run: () => Promise<unknown>) => void;
  readonly onClose: () => void;
}

/** Asks for what a change of a project needs, then makes it. */
export function ProjectPrompt({
  kind,
  project,
  onChange,
  onClose,
}: ProjectPromptProps): ReactElement {
  switch (kind) {
    case "rename":
      // The project is addressed by its id, so the name is free to change, even to one that
      // another project has on screen.
      return (
        <ProjectNameDialog
          title={t("Rename Project")}
          confirmTitle={t("Rename")}
          initialValue={project.name}
          onConfirm={(name) => onChange(() => host.renameProject(project.id, name))}
          onClose={onClose}
        />
      );
    case "duplicate":
      // The suggested name is only a start; the copy gets whatever the field holds on
      // confirmation.
      return (
        <ProjectNameDialog
          title={t("Duplicate Project")}
          confirmTitle={t("Duplicate")}
          initialValue={Project.duplicateName(project.name)}
          onConfirm={(name) => onChange(() => host.duplicateProject(project.id, name))}
          onClose={onClose}
        />
      );
    case "delete":
      return (
        <ConfirmDialog
          title={t("Delete Project")}
          message={t('Are you sure you want to delete "%@"? This cannot be undone.', project.name)}
          confirmLabel={t("Delete")}
          onConfirm={() =>
            // An agent's edit that is still under way would write into the deleted folder.
            onChange(() => withProjectAccess([project.id], () => removeProject(project.id)))
          }
          onClose={onClose}
        />
      );
  }
}
