import { type ReactElement, useEffect, useState } from "react";
import { useStore } from "zustand";
import { isTextEditCommand } from "#shared/textEditCommands.ts";
import { ProjectScreen } from "../features/editor/ProjectScreen.tsx";
import { mcpApp } from "../features/mcp/mcpApp.ts";
import { NewProjectDialog } from "../features/projects/NewProjectDialog.tsx";
import { ProjectsScreen } from "../features/projects/ProjectsScreen.tsx";
import { ReviewPrompt } from "../features/review/ReviewPrompt.tsx";
import { followReviewPrompts } from "../features/review/reviewPrompts.ts";
import { prepareOnboarding, requestEditorTour } from "../features/tour/coachStore.ts";
import { WebMenuBar } from "../features/web/WebMenuBar.tsx";
import { endPress, useOwnPresses } from "../lib/presses.ts";
import { closeAnswer } from "../lib/unfinishedWork.ts";
import { appSettings } from "../settings/appSettings.ts";
import { isForFocused } from "../ui/keyboardOwnership.ts";
import { UiProvider } from "../ui/UiProvider.tsx";
import { useDialogs } from "../ui/useDialogs.tsx";
import { APP_DIALOGS, isAppDialog } from "./dialogs.ts";
import { createNavigation } from "./navigation.ts";

/** The root of the page: the projects screen or the open project, and the dialogs above them. */
export function App(): ReactElement {
  const [navigation] = useState(createNavigation);
  const { project, left } = useStore(navigation.shown);
  const [{ openDialog }, dialog] = useDialogs({
    ...navigation,
    onTour: project && requestEditorTour,
  });
  const { showProject } = navigation;

  useAppearance();
  useOwnPresses(project?.id);
  useEffect(followReviewPrompts, []);
  useEffect(() => void prepareOnboarding(), []);
  // An open project has one of its own in its place.
  useEffect(() => host.setCloseHandler(async () => closeAnswer()), []);
  useEffect(() => {
    mcpApp.navigate = navigation.navigate;
    mcpApp.renamed = navigation.renamed;
    // What runs the tools is large, and most users have no agents.
    host.setMcpHandler(async (call) => {
      const { runMcpCall } = await import("../features/mcp/runMcpCall.ts");
      return runMcpCall(call);
    });
    const unsubscribe = host.onMenuCommand((command) => {
      // The menu bar is the host's: the rest of a double-click there lands on the page.
      endPress();
      if (isAppDialog(command)) openDialog(APP_DIALOGS[command]);
      // The menu's editing entries work in text fields; elsewhere the editor takes them.
      const isOwn = isForFocused(document.activeElement, command);
      if (isTextEditCommand(command) && isOwn) host.textEdit(command);
    });
    document.documentElement.setAttribute("data-app-ready", "true");
    return () => {
      document.documentElement.removeAttribute("data-app-ready");
      unsubscribe();
      host.setMcpHandler(undefined);
      mcpApp.navigate = undefined;
      mcpApp.renamed = undefined;
    };
  }, [navigation, openDialog]);

  return (
    <UiProvider>
      {host.web && <WebMenuBar web={host.web} />}
      {project ? (
        <ProjectScreen
          key={project.id}
          project={project}
          onOpenChange={navigation.setOpenProject}
          onFailure={navigation.openFailed}
          onBack={() => showProject(undefined)}
          onReplace={showProject}
        />
      ) : (
        <ProjectsScreen
          leftId={left?.id}
          onOpen={showProject}
          onNewProject={() => openDialog(NewProjectDialog)}
        />
      )}
      {dialog}
      <ReviewPrompt />
    </UiProvider>
  );
}

/** Passes the chosen appearance to the window, now and when it changes. */
function useAppearance(): void {
  const appearance = useStore(appSettings, (settings) => settings.appearance);
  useEffect(() => {
    void host.setAppearance(appearance);
  }, [appearance]);
}
