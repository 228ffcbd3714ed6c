/** What other programs write into an open project's translations. */
import type { OutsideChanges } from "#shared/services/projectServices.ts";
import type { EditorStore } from "./store/EditorStore.ts";
import { handOverTypedTexts } from "./translations/typedTexts.ts";

/** Never fails: the document has translations, too. */
export async function outsideChanges(projectId: string): Promise<OutsideChanges> {
  try {
    return await host.takeTranslations(projectId);
  } catch (error) {
    console.warn("Changed translations couldn't be read; the next focus asks again", error);
    return {};
  }
}

/** What was told of projects that weren't open, by their ids. */
const untold = new Map<string, readonly string[]>();

export function tellOnceOpen(projectId: string, notice: string): void {
  untold.set(projectId, [...(untold.get(projectId) ?? []), notice]);
}

export function tellUntold(store: EditorStore, projectId: string): void {
  for (const notice of untold.get(projectId) ?? []) takeIn(store, { notice });
  untold.delete(projectId);
}

/** Projects that the user has left: what they took in now, their stores would save over later work. */
const left = new WeakMap<EditorStore, string>();

/** Asks at each focus of the window, for as long as the project's editor shows. */
export function followChanges(store: EditorStore, projectId: string): () => void {
  left.delete(store);
  const onFocus = () => void askForChanges(store, projectId);
  window.addEventListener("focus", onFocus);
  return () => {
    left.set(store, projectId);
    window.removeEventListener("focus", onFocus);
  };
}

export function takeIn(store: EditorStore, { translations, notice }: OutsideChanges): void {
  const leftProject = left.get(store);
  if (leftProject !== undefined) {
    if (notice !== undefined) tellOnceOpen(leftProject, notice);
    return;
  }
  const { notices = [], mergeTranslations } = store.getState();
  if (notice !== undefined) store.setState({ notices: [...new Set([...notices, notice])] });
  if (translations === undefined) return;
  handOverTypedTexts();
  mergeTranslations(translations);
}

/** The host hears first of what was changed here: that isn't theirs to replace. */
async function askForChanges(store: EditorStore, projectId: string): Promise<void> {
  await store.getState().save();
  takeIn(store, await outsideChanges(projectId));
}
