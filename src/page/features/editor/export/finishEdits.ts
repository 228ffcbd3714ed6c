import type { ProjectData } from "#domain/document/ProjectData.ts";
import type { EditorStore } from "../store/EditorStore.ts";

/**
 * The document once all its files are there: what is exported shows a picture that was dropped a moment
 * ago. The user may have begun a text meanwhile, which stays open.
 */
export async function finishEdits(store: EditorStore): Promise<ProjectData> {
  await store.getState().settled();
  return store.getState().keepTyped();
}
