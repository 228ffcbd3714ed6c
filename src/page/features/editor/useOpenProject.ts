/** What ties an open project to the window around it, for as long as its editor shows. */
import { useEffect } from "react";
import { systemFontFamilies } from "#render/fonts/systemFontFamilies.ts";
import { leaveField } from "#page/lib/leaveField.ts";
import { unfinishedWork } from "#page/lib/unfinishedWork.ts";
import type { OpenProject } from "./openProject.ts";
import type { EditorStore } from "./store/EditorStore.ts";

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
  useChangedTranslations(id, store);
  useFlushBeforeClose(store);
  useEffect(() => {
    onOpenChange(open);
    return () => onOpenChange(undefined);
  }, [open, onOpenChange]);
}

/** Takes in what another program wrote into the project's translations. */
function useChangedTranslations(projectId: string, store: EditorStore): void {
  useEffect(() => {
    let isShown = true;
    const merge = async () => {
      const catalog = await host.readChangedTranslationCatalog(projectId);
      if (isShown && catalog !== null) store.getState().mergeTranslations(catalog);
    };
    const onFocus = () => {
      merge().catch((error: unknown) => {
        console.warn("Changed translations couldn't be read; the next focus asks again", error);
      });
    };
    window.addEventListener("focus", onFocus);
    return () => {
      isShown = false;
      window.removeEventListener("focus", onFocus);
    };
  }, [projectId, store]);
}

function useFlushBeforeClose(store: EditorStore): void {
  useEffect(() => {
    host.setCloseHandler(async () => {
      leaveField();
      return (await store.getState().flush()) && (unfinishedWork() ?? true);
    });
    return () => host.setCloseHandler(undefined);
  }, [store]);
}
