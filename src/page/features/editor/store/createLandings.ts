import { deepEqual } from "#domain/core/deepEqual.ts";
import { withSameIds } from "#domain/core/newId.ts";
import type { ProjectData } from "#domain/document/ProjectData.ts";
import { UndoHistory } from "#domain/document/UndoHistory.ts";
import type { FileQueue } from "./fileQueue.ts";
import type { AddStep, Edit, Landing } from "./Landing.ts";
import type { DataStore } from "./saving.ts";

/** A step that has yet to land. */
interface AwaitedStep {
  /** Where in the history it belongs. */
  height: number;
  /** Taken back before it was there: it lands among the steps to redo, as long as there can be any. */
  undone?: "redoable" | "gone";
  /** Asked for at this moment, not before what the user has done or taken back since. */
  readonly isNewest?: boolean;
}

interface LandingOptions {
  readonly store: DataStore;
  readonly files: FileQueue;
  /** Quick edits that go on stay one step: what lands goes under them. */
  readonly burst: () => { base: ProjectData } | undefined;
  readonly closeBurst: () => void;
  readonly setDocument: (document: ProjectData, history: UndoHistory) => void;
}

export type Landings = ReturnType<typeof createLandings>;

/** Steps that wait for files, and those that agents make while the user works. */
export function createLandings(options: LandingOptions) {
  const { store, files, burst, closeBurst, setDocument } = options;
  const { getState: get, setState: set } = store;
  /** The user's steps, in the order in which he asked for them. */
  const awaited: AwaitedStep[] = [];

  const addStep: AddStep = async (task) => {
    closeBurst();
    endRedo();
    const { history } = get();
    const step: AwaitedStep = { height: history.height };
    awaited.push(step);
    // A new step ends what could be redone, unless nothing comes of it.
    const asked = { ...history, redo: [] };
    set({ history: asked });
    await files.add(async () => {
      try {
        await task(landingOf(step));
      } finally {
        if (get().history === asked) set({ history });
        awaited.splice(awaited.indexOf(step), 1);
      }
    });
  };

  function landingOf(step: AwaitedStep): Landing {
    function documents(): readonly ProjectData[] {
      const found: ProjectData[] = [];
      landed(step, "", (document) => {
        found.push(document);
        return document;
      });
      return found;
    }
    return {
      documents,
      isUndone: () => step.undone !== undefined,
      land(actionName, edit) {
        const run = withSameIds(edit);
        if (documents().every((document) => deepEqual(run(document), document))) return;
        const { document, history, base } = landed(step, actionName, run);
        const open = burst();
        if (open && base) open.base = base;
        if (step.isNewest) endRedo();
        setDocument(document, history);
        for (const other of awaited) {
          if (other !== step && other.height >= step.height) other.height += 1;
        }
      },
    };
  }

  /** What the step makes of the document, of that before the quick edits, and of the history. */
  function landed(step: AwaitedStep, actionName: string, edit: Edit) {
    const { height, undone, isNewest } = step;
    const { document } = get();
    const history = isNewest ? { ...get().history, redo: [] } : get().history;
    const base = burst()?.base;
    if (undone === "gone") return { document, history, base };
    if (undone) {
      const redoable = UndoHistory.insertedUndone(history, height, actionName, document, edit);
      return { document, history: redoable, base };
    }
    const current = base ?? document;
    return {
      document: edit(document),
      history: UndoHistory.inserted(history, height, actionName, current, edit),
      base: base && edit(base),
    };
  }

  /** True when what the user asked for last has yet to land: it counts as taken back. */
  function undoAwaited(): boolean {
    const last = awaited.findLast(({ undone }) => !undone);
    if (last?.height !== get().history.height) return false;
    last.undone = "redoable";
    return true;
  }

  /** Does for redo what `undoAwaited` does for undo. */
  function redoAwaited(): boolean {
    const { height } = get().history;
    const next = awaited.find((step) => step.undone === "redoable" && step.height === height);
    if (next) delete next.undone;
    return next !== undefined;
  }

  /** A new step has been made. */
  function endRedo(): void {
    for (const step of awaited) if (step.undone) step.undone = "gone";
  }

  return {
    addStep,
    /** How a step of somebody else's lands. */
    landing: (): Landing => landingOf({ height: get().history.height, isNewest: true }),
    undoAwaited,
    redoAwaited,
    endRedo,
  };
}
