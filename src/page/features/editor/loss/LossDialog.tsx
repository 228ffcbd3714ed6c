/*
 * Asks what becomes of the work once the store says that the project is lost, and renders nothing
 * before that. Discarding leaves the store and goes back. Every other way of closing runs
 * `keepWork` and hands the new project to `onReplace`. If a later save succeeds and clears
 * `isLost`, the question disappears by itself.
 */
import { type ReactElement, useRef, useState } from "react";
import { useStore } from "zustand";
import { failureText } from "#domain/core/failureText.ts";
import type { Project } from "#domain/project/Project.ts";
import { arrange, t } from "#page/lib/interfaceLanguage.ts";
import { ConfirmDialog } from "#page/ui/ConfirmDialog.tsx";
import type { OpenProject } from "../openProject.ts";
import { keepWork } from "./keepWork.ts";

interface LossDialogProps extends OpenProject {
  readonly onBack: () => void;
  readonly onReplace: (project: Project) => void;
}

/**
 * Tells the user that another program took the open project away. Whatever closes the question keeps
 * the work, unless it is discarded.
 */
export function LossDialog(props: LossDialogProps): ReactElement | null {
  const { store, onBack, onReplace } = props;
  const isNoticed = useStore(store, ({ isLost }) => isLost === true);
  const [failure, setFailure] = useState<string>();
  // A ref holds at once, without waiting for a render, so a second click or a close right after a
  // decision does nothing.
  const isDecided = useRef(false);
  if (!isNoticed) return null;

  const discard = () => {
    if (isDecided.current) return;
    isDecided.current = true;
    store.getState().leave();
    onBack();
  };
  const keep = async () => {
    if (isDecided.current) return;
    isDecided.current = true;
    setFailure(undefined);
    try {
      const project = await keepWork(props);
      // The store is left only after the work is kept. If keeping fails, the editor still has
      // everything for another try.
      store.getState().leave();
      onReplace(project);
    } catch (error) {
      console.error("The work on a project that was taken away couldn't be kept", error);
      setFailure(failureText(error));
      // Opens the decision again, so that after a failure the user can retry or discard.
      isDecided.current = false;
    }
  };
  return (
    <ConfirmDialog
      title={t("This project is gone")}
      message={t(
        "Another program deleted, moved or renamed it while you worked on it. What you see here can be kept as a new project.",
      )}
      failure={failure && arrange(failure)}
      confirmLabel={t("Discard")}
      cancelLabel={t("Keep as New Project")}
      onConfirm={discard}
      onClose={() => void keep()}
    />
  );
}
