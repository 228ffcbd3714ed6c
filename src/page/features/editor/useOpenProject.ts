/** What ties an open project to the window around it, for as long as its editor shows. */
import { useEffect } from "react";
import { unlessAborted } from "#domain/core/unlessAborted.ts";
import { systemFontFamilies } from "#render/fonts/systemFontFamilies.ts";
import { leaveField } from "#page/ui/leaveField.ts";
import { closeAnswer } from "#page/lib/unfinishedWork.ts";
import type { OpenProject } from "./openProject.ts";
import { followChanges, tellOnceOpen } from "./outsideChanges.ts";
import type { EditorStore } from "./store/EditorStore.ts";

/** What takes longer is left to the user: the host closes a page that doesn't answer in ten seconds. */
const LONGEST_SAVE_MS = 8000;

export function useOpenProject(
  open: OpenProject,
  onOpenChange: (open: OpenProject | undefined) => void,
): void {
  const { store } = open;
  const { id, name } = open.project;
  useEffect(() => store.getState().setProjectName(name), [store, name]);
  useEffect(() => void store.getState().cleanupResources(), [store]);
  // Many fonts take seconds to list the first time; the font picker then finds them listed.
  useEffect(() => void systemFontFamilies(), []);
  useEffect(() => followChanges(store, id), [store, id]);
  useFlushBeforeClose(store, id);
  useEffect(() => {
    onOpenChange(open);
    return () => onOpenChange(undefined);
  }, [open, onOpenChange]);
}

function useFlushBeforeClose(store: EditorStore, projectId: string): void {
  useEffect(() => {
    host.setCloseHandler(async () => {
      leaveField();
      const saved = unlessAborted(store.getState().flush(), AbortSignal.timeout(LONGEST_SAVE_MS));
      const answer = (await saved) && closeAnswer();
      // What the user hasn't dismissed he may not have seen.
      if (answer === true) tellOnceOpen(projectId, ...(store.getState().notices ?? []));
      return answer;
    });
    return () => host.setCloseHandler(async () => closeAnswer());
  }, [store, projectId]);
}
