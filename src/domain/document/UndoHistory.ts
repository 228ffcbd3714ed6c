import type { ProjectData } from "./ProjectData.ts";

/** A named edit, with the whole document that undoing or redoing it shows. */
export interface UndoStep {
  readonly actionName: string;
  readonly snapshot: ProjectData;
}

/** Snapshots share what their edits left alone, so a step costs what its edit changed. */
export interface UndoHistory {
  /** The oldest step first. */
  readonly undo: readonly UndoStep[];
  /** The step to redo next last. */
  readonly redo: readonly UndoStep[];
  /** How many steps could be undone if none were ever dropped. */
  readonly height: number;
}

export interface UndoResult {
  readonly history: UndoHistory;
  readonly snapshot: ProjectData;
}

const DEPTH = 50;

export const UndoHistory = { DEPTH, empty, record, above, inserted, revised, undo, redo };

function empty(): UndoHistory {
  return { undo: [], redo: [], height: 0 };
}

/** `base` is the document as it was before the edit. */
function record(history: UndoHistory, actionName: string, base: ProjectData): UndoHistory {
  return {
    undo: [...history.undo, { actionName, snapshot: base }].slice(-DEPTH),
    redo: [],
    height: history.height + 1,
  };
}

/** The steps that stand above a height. */
function above({ undo, height }: UndoHistory, place: number): readonly UndoStep[] {
  return height > place ? undo.slice(place - height) : [];
}

/** With a step at that height, as if it had been made before those above; `edit` is what it does. */
function inserted(history: UndoHistory, place: number, step: UndoStep, edit: Edit): UndoHistory {
  const later = above(history, place);
  const { undo, redo } = revised({ ...history, undo: later }, edit);
  const before = history.undo.slice(0, history.undo.length - later.length);
  return { undo: [...before, step, ...undo].slice(-DEPTH), redo, height: history.height + 1 };
}

type Edit = (document: ProjectData) => ProjectData;

/** With the same change in what every step shows. */
function revised(history: UndoHistory, edit: Edit): UndoHistory {
  const revise = (steps: readonly UndoStep[]) =>
    steps.map((step) => ({ ...step, snapshot: edit(step.snapshot) }));
  return { ...history, undo: revise(history.undo), redo: revise(history.redo) };
}

function undo(history: UndoHistory, current: ProjectData): UndoResult | undefined {
  const step = history.undo.at(-1);
  if (!step) return undefined;
  const redone = { actionName: step.actionName, snapshot: current };
  return {
    history: {
      undo: history.undo.slice(0, -1),
      redo: [...history.redo, redone],
      height: history.height - 1,
    },
    snapshot: step.snapshot,
  };
}

function redo(history: UndoHistory, current: ProjectData): UndoResult | undefined {
  const step = history.redo.at(-1);
  if (!step) return undefined;
  const undone = { actionName: step.actionName, snapshot: current };
  return {
    history: {
      undo: [...history.undo, undone],
      redo: history.redo.slice(0, -1),
      height: history.height + 1,
    },
    snapshot: step.snapshot,
  };
}
