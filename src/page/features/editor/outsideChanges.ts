/** What other programs write into an open project's translations. */
import { isJsonRecord } from "#domain/core/json.ts";
import type { OutsideChanges } from "#shared/services/projectServices.ts";
import { readPreference, writePreference } from "#page/lib/preferences.ts";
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

/** The preference with what the user is yet to be told of projects, by their id. */
const UNTOLD = "untoldNotices";

function untold(): Readonly<Record<string, readonly string[]>> {
  const stored = readPreference(UNTOLD);
  return isJsonRecord(stored) ? (stored as Record<string, readonly string[]>) : {};
}

export function tellOnceOpen(projectId: string, ...notices: readonly string[]): void {
  if (notices.length === 0) return;
  const { [projectId]: earlier = [], ...others } = untold();
  writePreference(UNTOLD, { ...others, [projectId]: [...earlier, ...notices] });
}

export function tellUntold(store: EditorStore, projectId: string): void {
  const { [projectId]: notices, ...others } = untold();
  if (!notices) return;
  for (const notice of notices) takeIn(store, { notice });
  writePreference(UNTOLD, others);
}

/** Projects that the user has left: what they took in now, their stores would save over later work. */
const left = new WeakMap<EditorStore, string>();

/** Asks at each focus of the window, for as long as the project's editor shows. */
export function followChanges(store: EditorStore, projectId: string): () => void {
  left.delete(store);
  // Who comes back only to leave the project, or to close the window, hears of them, too.
  const onFocus = () =>
    store.getState().flushAfter(askForChanges(store, projectId).then(() => true));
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
