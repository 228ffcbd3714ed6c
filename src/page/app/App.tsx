import { type ReactElement, useEffect, useState } from "react";
import { useStore } from "zustand";
import { isTextEditCommand } from "#shared/textEditCommands.ts";
import { ProjectScreen } from "../features/editor/ProjectScreen.tsx";
import { mcpApp } from "../features/mcp/mcpApp.ts";
import { NewProjectDialog } from "../features/projects/NewProjectDialog.tsx";
import { ProjectsScreen } from "../features/projects/ProjectsScreen.tsx";
import { isTextEntry } from "../ui/keyboardOwnership.ts";
import { UiProvider } from "../ui/UiProvider.tsx";
import { appSettings } from "../settings/appSettings.ts";
import { createNavigation } from "./navigation.ts";

/** The root of the page: the projects screen or the open project, and the dialogs above them. */
export function App(): ReactElement {
  const [navigation] = useState(createNavigation);
  const { project, left } = useStore(navigation.shown);
  const [creating, setCreating] = useState(false);
  const { showProject, saveOpenProject } = navigation;

  useEffect(() => {
    void host.setAppearance(appSettings.getState().appearance);
    mcpApp.navigate = navigation.navigate;
    mcpApp.renamed = navigation.renamed;
    const unsubscribe = host.onMenuCommand((command) => {
      if (command === "newProject") setCreating(true);
      // The menu's editing entries work in text fields; elsewhere the editor takes them.
      if (isTextEditCommand(command) && isTextEntry(document.activeElement)) host.textEdit(command);
    });
    document.documentElement.setAttribute("data-app-ready", "true");
    return () => {
      document.documentElement.removeAttribute("data-app-ready");
      unsubscribe();
      mcpApp.navigate = undefined;
      mcpApp.renamed = undefined;
    };
  }, [navigation]);

  return (
    <UiProvider>
      {project ? (
        <ProjectScreen
          key={project.id}
          project={project}
          flushRef={navigation.saveSlot}
          onBack={() => showProject(undefined)}
        />
      ) : (
        <ProjectsScreen
          leftId={left?.id}
          onOpen={showProject}
          onNewProject={() => setCreating(true)}
        />
      )}
      {creating && (
        <NewProjectDialog
          beforeCreate={saveOpenProject}
          onCreated={(created) => {
            setCreating(false);
            showProject(created);
          }}
          onClose={() => setCreating(false)}
        />
      )}
    </UiProvider>
  );
}
