import type { EditorHost } from "../store/EditorHost.ts";
import type { EditorStore } from "../store/EditorStore.ts";

/** Finds out with a save that fails whether another program took the project away. */
export function noticingLoss(files: EditorHost, store: () => EditorStore): EditorHost {
  let isGone = false;
  /** The question would take the keys of whoever types. */
  const tellInPause = async () => {
    await files.idleHands?.();
    if (isGone && !store().getState().isLost) store().setState({ isLost: true });
  };
  return {
    ...files,
    saveProject: async (...save) => {
      const { getState, setState } = store();
      try {
        await files.saveProject(...save);
        isGone = false;
        // The other program may have brought it back.
        if (getState().isLost) setState({ isLost: undefined });
      } catch (error) {
        isGone = await host.isProjectGone(files.projectId).catch(() => false);
        if (isGone) void tellInPause();
        // Once the user has decided what becomes of his work, there is nothing left to save.
        if (!getState().isLeft) throw error;
      }
    },
  };
}
