/** What ties an open project to the window around it, for as long as its editor shows. */
import { useEffect } from "react";
import { ProjectData } from "#domain/document/ProjectData.ts";
import { unlessAborted } from "#domain/core/unlessAborted.ts";
import { systemFontFamilies } from "#render/fonts/systemFontFamilies.ts";
import { leaveField } from "#page/lib/leaveField.ts";
import { closeAnswer } from "#page/lib/unfinishedWork.ts";
import type { OpenProject } from "./openProject.ts";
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
  useChangedTranslations(id, store);
  useFlushBeforeClose(store);
  useEffect(() => {
    onOpenChange(open);
    return () => onOpenChange(undefined);
  }, [open, onOpenChange]);
}

/**
 * Takes in what another program wrote into the project's translations: at the window's next focus, and
 * what it wrote in other languages once the project has them.
 */
function useChangedTranslations(projectId: string, store: EditorStore): void {
  useEffect(() => {
    let isShown = true;
    const merge = async () => {
      try {
        // It tells of the languages that were saved, and of no text that was changed here as well.
        await store.getState().save();
        const catalog = await host.readChangedTranslationCatalog(projectId);
        if (isShown && catalog !== null) store.getState().mergeTranslations(catalog);
      } catch (error) {
        console.warn("Changed translations couldn't be read; the next focus asks again", error);
      }
    };
    const onFocus = () => void merge();
    window.addEventListener("focus", onFocus);
    const unsubscribe = store.subscribe(({ document }, before) => {
      if (hasNewLanguage(document, before.document)) void merge();
    });
    return () => {
      isShown = false;
      window.removeEventListener("focus", onFocus);
      unsubscribe();
    };
  }, [projectId, store]);
}

function hasNewLanguage(document: ProjectData, before: ProjectData): boolean {
  const { locales } = ProjectData.resolvedLocaleState(document);
  const { locales: known } = ProjectData.resolvedLocaleState(before);
  return locales !== known && locales.some(({ code }) => !known.some((own) => own.code === code));
}

function useFlushBeforeClose(store: EditorStore): void {
  useEffect(() => {
    host.setCloseHandler(async () => {
      leaveField();
      const saved = unlessAborted(store.getState().flush(), AbortSignal.timeout(LONGEST_SAVE_MS));
      return (await saved) && closeAnswer();
    });
    return () => host.setCloseHandler(async () => closeAnswer());
  }, [store]);
}
