import { type ReactElement, useEffect, useRef, useState } from "react";
import { failureText } from "#domain/core/failureText.ts";
import type { Project } from "#domain/project/Project.ts";
import { libraryChanged } from "#page/lib/libraryVersion.ts";
import { type LeaveQuestion, unfinishedWork } from "#page/lib/unfinishedWork.ts";
import { ConfirmDialog } from "#page/ui/ConfirmDialog.tsx";
import { createProject, type ProjectContent } from "./createProject.ts";

export interface CreationProps {
  /** Saves the open project; false when that failed. */
  readonly saveOpenProject: () => Promise<boolean>;
  readonly showProject: (project: Project) => void;
  readonly onClose: () => void;
}

export interface ProjectCreation {
  readonly busy: boolean;
  readonly failure: string | undefined;
  readonly create: (name: string, content: ProjectContent) => void;
  /** Whether the open project may be left, for the dialog to show. */
  readonly question: ReactElement | undefined;
}

/** Creates a project and shows it in place of the open one, which is saved first. */
export function useProjectCreation(props: CreationProps): ProjectCreation {
  const [busy, setBusy] = useState(false);
  const [failure, setFailure] = useState<string>();
  const [held, setHeld] = useState<{ question: LeaveQuestion; onConfirm: () => void }>();
  // Set at once: two quick presses of Enter come before the next display.
  const creating = useRef(false);
  // Whoever closes the dialog meanwhile is at something else by then.
  const isDismissed = useRef(false);
  useEffect(() => {
    isDismissed.current = false;
    return () => {
      isDismissed.current = true;
    };
  }, []);

  const createNow = async (name: string, content: ProjectContent) => {
    if (creating.current) return;
    creating.current = true;
    setBusy(true);
    setFailure(undefined);
    try {
      if (await props.saveOpenProject()) {
        if (isDismissed.current) return;
        const project = await createProject(name, content);
        if (isDismissed.current) return libraryChanged();
        props.onClose();
        props.showProject(project);
        return;
      }
      setFailure("The open project couldn't be saved, so nothing was created.");
    } catch (error) {
      console.error("Failed to create project", error);
      setFailure(`Failed to create the project: ${failureText(error)}`);
    }
    creating.current = false;
    setBusy(false);
  };

  return {
    busy,
    failure,
    create: (name, content) => {
      const onConfirm = () => void createNow(name, content);
      const question = unfinishedWork();
      if (question) setHeld({ question, onConfirm });
      else onConfirm();
    },
    question: held && (
      <ConfirmDialog
        {...held.question}
        onConfirm={held.onConfirm}
        onClose={() => setHeld(undefined)}
      />
    ),
  };
}
