import { flushSync } from "react-dom";
import { createStore } from "zustand/vanilla";
import { createSerialQueue } from "#domain/core/createSerialQueue.ts";
import type { Project } from "#domain/project/Project.ts";
import type { OpenProject } from "../features/editor/openProject.ts";
import { mcpApp, whenOpen } from "../features/mcp/mcpApp.ts";
import { leaveField } from "../ui/leaveField.ts";
import { withProjectAccess } from "../lib/withProjectAccess.ts";

interface Shown {
  /** Absent on the projects screen. */
  readonly project: Project | undefined;
  /** The project that was shown before. */
  readonly left: Project | undefined;
}

export type Navigation = ReturnType<typeof createNavigation>;

/** The switches between the projects screen and the project screen, one after another. */
export function createNavigation() {
  const shown = createStore<Shown>(() => ({ project: undefined, left: undefined }));
  let openProject: OpenProject | undefined;
  /** Ends the wait for the project that is being opened. */
  let opening = new AbortController();
  const inTurn = createSerialQueue();

  /** Finishes the open project's edits and saves it; true when nothing is left unsaved. */
  const saveOpenProject = async (): Promise<boolean> =>
    (await openProject?.store.getState().flush()) ?? true;

  const switchTo = async (project: Project | undefined, mayLeave: () => boolean) => {
    const ids = [openProject?.project.id, project?.id].filter((id) => id !== undefined);
    return await withProjectAccess(ids, async () => {
      // This takes the time, and leaves open what the user is at.
      await openProject?.store.getState().save();
      if (!mayLeave()) return false;
      leaveField();
      if (!(await saveOpenProject())) {
        throw new Error("The project open in the app couldn't be saved");
      }
      openProject?.store.getState().leave();
      opening = new AbortController();
      // At once: whoever waits for either project must not find the closed one still open.
      flushSync(() =>
        shown.setState((before) => ({ project, left: before.project ?? before.left })),
      );
      if (project) await whenOpen(project.id, opening.signal);
      return true;
    });
  };

  /** False when the screen may not be left by the time that its project is saved. */
  const navigate = (project: Project | undefined, mayLeave = () => true): Promise<boolean> =>
    inTurn(() => switchTo(project, mayLeave));

  return {
    shown,
    /** Keeps the project whose editor shows, for the shell and for agents. */
    setOpenProject: (open: OpenProject | undefined): void => {
      openProject = open;
      mcpApp.open = open;
    },
    saveOpenProject,
    navigate,
    /** The screen of the project that was asked for can't show it. */
    openFailed: (message: string): void => opening.abort(new Error(message)),
    /** The switch as the screens ask for it. The user waits for no other, and a failure is only logged. */
    showProject: (project: Project | undefined): void => {
      opening.abort(new Error("The project was left before it was open"));
      navigate(project).catch((error: unknown) => {
        console.error("Couldn't switch projects", error);
      });
    },
    /** A renamed project keeps its editor. */
    renamed: (project: Project): void => {
      if (shown.getState().project?.id === project.id) shown.setState({ project });
    },
  };
}
