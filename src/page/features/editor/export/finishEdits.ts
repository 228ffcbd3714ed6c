import type { EditorStore } from "../store/EditorStore.ts";

/** A picture that was dropped a moment ago is still being read: what is exported shows it. */
export async function finishEdits(store: EditorStore): Promise<void> {
  await store.getState().settled();
  store.getState().commitPendingEdits();
}
