import type { ProjectData } from "#domain/document/ProjectData.ts";
import { UndoHistory } from "#domain/document/UndoHistory.ts";
import type { EditorHost } from "./EditorHost.ts";
import type { DataStore } from "./saving.ts";
import type { SharedActions } from "./SharedActions.ts";
import { withViewOf } from "./withViewOf.ts";

export type Direction = "undo" | "redo";

interface UndoOptions {
  readonly store: DataStore<ReturnType<DataStore["getState"]> & SharedActions>;
  readonly host: EditorHost;
  /** Whether quick edits may still make one step with those that follow. */
  readonly isMerging: () => boolean;
  readonly commitPendingEdits: () => void;
  /** Gives up a picture that the user brought last and that isn't there yet. */
  readonly giveUpPicture: () => boolean;
  readonly setDocument: (document: ProjectData, history: UndoHistory) => void;
}

/** The way back and forth through the steps. */
export function createUndo(options: UndoOptions) {
  const { store, host, isMerging, commitPendingEdits, giveUpPicture, setDocument } = options;
  const get = store.getState;
  /** The press that dragged a slider when that was undone. */
  let takenBack: number | undefined;

  /** The name of the step, if there was one. */
  function step(direction: Direction): string | undefined {
    const { history, document } = get();
    const taken = UndoHistory[direction](history, document);
    if (!taken) return undefined;
    setDocument(withViewOf(document, taken.snapshot), taken.history);
    return history[direction].at(-1)?.actionName;
  }

  /** Takes back what was asked for last, also a drag that goes on. */
  function undo(): void {
    if (get().cancelGesture()) return;
    if (isMerging()) takenBack = host.heldPress?.();
    commitPendingEdits();
    if (!giveUpPicture()) step("undo");
  }

  function redo(): void {
    const { gesture, marquee } = get();
    if (gesture || marquee || (isMerging() && host.heldPress?.() !== undefined)) return;
    commitPendingEdits();
    step("redo");
  }

  return {
    step,
    undo,
    redo,
    /** Whether the drag that goes on was undone: the rest of it changes nothing. */
    isDragTakenBack(): boolean {
      const press = host.heldPress?.();
      return press !== undefined && press === takenBack;
    },
  };
}
