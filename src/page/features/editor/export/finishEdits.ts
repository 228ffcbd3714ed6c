import type { ProjectData } from "#domain/document/ProjectData.ts";
import type { EditorStore } from "../store/EditorStore.ts";

/** A picture that was dropped a moment ago is still being read: what is exported shows it. */
export async function finishEdits(store: EditorStore): Promise<ProjectData> {
  await store.getState().settled();
  return store.getState().commitPendingEdits();
}
