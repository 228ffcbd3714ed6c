import { type ReactElement, useEffect } from "react";
import type { Project } from "../../../domain/project/Project.ts";
import type { SaveSlot } from "../../app/navigation.ts";
import { t } from "../../lib/interfaceLanguage.ts";
import { IconButton } from "../../ui/controls/IconButton.tsx";
import { mcpApp, type OpenProject } from "../mcp/mcpApp.ts";

interface ProjectScreenProps {
  readonly project: Project;
  readonly flushRef: SaveSlot;
  readonly onBack: () => void;
}

/** The screen of one project. */
export function ProjectScreen({ project, onBack }: ProjectScreenProps): ReactElement {
  useEffect(() => {
    mcpApp.open = { project } as OpenProject;
    return () => {
      mcpApp.open = undefined;
    };
  }, [project]);
  return (
    <header>
      <IconButton label={t("Back")} icon="chevronLeft" onClick={onBack} />
      {project.name}
    </header>
  );
}
