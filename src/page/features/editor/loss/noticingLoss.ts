import type { EditorHost } from "../store/EditorHost.ts";
import type { EditorStore } from "../store/EditorStore.ts";

/**
 * Finds out with a save that fails whether another program took the project away. Once the user has
 * decided what becomes of his work, there is nothing left to save.
 */
export function noticingLoss(files: EditorHost, store: () => EditorStore): EditorHost {
  return {
    ...files,
    saveProject: async (projectJson) => {
      const { getState, setState } = store();
      if (getState().loss === "settled") return;
      try {
        await files.saveProject(projectJson);
        // The other program may have brought it back.
        if (getState().loss) setState({ loss: undefined });
      } catch (error) {
        const isGone = await host.isProjectGone(files.projectId).catch(() => false);
        if (isGone) setState({ loss: "noticed" });
        throw error;
      }
    },
  };
}
