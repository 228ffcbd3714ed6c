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

/** Projects that the user has left: what they took in now, their stores would save over later work. */
const left = new WeakSet<EditorStore>();

/** For as long as the project's editor shows: asks at each focus of the window. */
export function followChanges(store: EditorStore, projectId: string): () => void {
  left.delete(store);
  const onFocus = () => void askForChanges(store, projectId);
  window.addEventListener("focus", onFocus);
  return () => {
    left.add(store);
    window.removeEventListener("focus", onFocus);
  };
}

export function takeIn(store: EditorStore, { translations, notice }: OutsideChanges): void {
  if (left.has(store)) return;
  const { notices = [], mergeTranslations } = store.getState();
  if (notice !== undefined) store.setState({ notices: [...new Set([...notices, notice])] });
  if (translations === undefined) return;
  handOverTypedTexts();
  mergeTranslations(translations);
}

/** What was changed here isn't theirs to replace: the host hears of it first. */
async function askForChanges(store: EditorStore, projectId: string): Promise<void> {
  await store.getState().save();
  takeIn(store, await outsideChanges(projectId));
}
