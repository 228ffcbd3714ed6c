import type { EditorHost } from "../store/EditorHost.ts";
import type { EditorStore } from "../store/EditorStore.ts";

/**
 * Finds out with a save that fails whether another program took the project away. Once the user has
 * decided what becomes of his work, there is nothing left to save.
 */
export function noticingLoss(files: EditorHost, store: () => EditorStore): EditorHost {
  let isGone = false;
  /** The question would take the keys of whoever types. */
  const tellInPause = async () => {
    await files.idleHands?.();
    if (isGone && !store().getState().loss) store().setState({ loss: "noticed" });
  };
  return {
    ...files,
    saveProject: async (projectJson, state) => {
      const { getState, setState } = store();
      const isSettled = () => getState().loss === "settled";
      if (isSettled()) return;
      try {
        await files.saveProject(projectJson, state);
        isGone = false;
        // The other program may have brought it back.
        if (getState().loss) setState({ loss: undefined });
      } catch (error) {
        isGone = await host.isProjectGone(files.projectId).catch(() => false);
        if (isGone) void tellInPause();
        if (!isSettled()) throw error;
      }
    },
  };
}
