import type { ProjectData } from "#domain/document/ProjectData.ts";
import { UndoHistory } from "#domain/document/UndoHistory.ts";
import type { Landings } from "./createLandings.ts";
import type { EditorHost } from "./EditorHost.ts";
import type { FileQueue } from "./fileQueue.ts";
import type { DataStore } from "./saving.ts";
import type { SharedActions } from "./SharedActions.ts";
import { withViewOf } from "./withViewOf.ts";

export type Direction = "undo" | "redo";

interface UndoOptions {
  readonly store: DataStore<ReturnType<DataStore["getState"]> & SharedActions>;
  readonly host: EditorHost;
  readonly files: FileQueue;
  readonly landings: Landings;
  /** Whether quick edits may still make one step with those that follow. */
  readonly isMerging: () => boolean;
  readonly commitPendingEdits: () => void;
  readonly closeBurst: () => void;
  readonly setDocument: (document: ProjectData, history: UndoHistory) => void;
}

/** The way back and forth through the steps, for the user at once and for agents in their turn. */
export function createUndo(options: UndoOptions) {
  const { store, host, files, landings, isMerging } = options;
  const { commitPendingEdits, closeBurst, setDocument } = options;
  const get = store.getState;
  /** The press that dragged a slider when that was undone. */
  let takenBack: number | undefined;

  function step(direction: Direction): string | undefined {
    const { history, document } = get();
    const taken = UndoHistory[direction](history, document);
    if (!taken) return undefined;
    setDocument(withViewOf(document, taken.snapshot), taken.history);
    return history[direction].at(-1)?.actionName;
  }

  /** Takes back what was asked for last: a drag that goes on, or a step whose files aren't there yet. */
  function undo(): void {
    if (get().cancelGesture()) return;
    if (isMerging()) takenBack = host.heldPress?.();
    commitPendingEdits();
    if (!landings.undoAwaited()) step("undo");
  }

  function redo(): void {
    if (isDragging()) return;
    commitPendingEdits();
    if (!landings.redoAwaited()) step("redo");
  }

  function isDragging(): boolean {
    const { gesture, marquee } = get();
    return Boolean(gesture ?? marquee) || (isMerging() && host.heldPress?.() !== undefined);
  }

  async function travel(direction: Direction): Promise<string | undefined> {
    await host.typingPause?.();
    while (files.isBusy() || isDragging()) {
      await (files.isBusy() ? files.settled() : changed(store));
    }
    closeBurst();
    return step(direction);
  }

  return {
    undo,
    redo,
    travel,
    /** Whether the drag that goes on was undone: the rest of it changes nothing. */
    isDragTakenBack(): boolean {
      const press = host.heldPress?.();
      return press !== undefined && press === takenBack;
    },
  };
}

function changed({ subscribe }: Pick<DataStore, "subscribe">): Promise<void> {
  return new Promise((resolve) => {
    const unsubscribe = subscribe(() => {
      unsubscribe();
      resolve();
    });
  });
}
