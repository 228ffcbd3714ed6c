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

export const UndoHistory = { DEPTH, empty, record, inserted, insertedUndone, revised, undo, redo };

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

type Edit = (document: ProjectData) => ProjectData;

/** Inserts a step at that height, as if its edit had been made before those above. */
function inserted(
  { undo, redo, height }: UndoHistory,
  place: number,
  actionName: string,
  current: ProjectData,
  edit: Edit,
): UndoHistory {
  const index = undo.length - Math.max(0, height - place);
  const later = undo.slice(Math.max(0, index));
  const step = { actionName, snapshot: later[0]?.snapshot ?? current };
  return {
    undo: [...undo.slice(0, Math.max(0, index)), step, ...revisedSteps(later, edit)].slice(-DEPTH),
    redo: revisedSteps(redo, edit),
    height: height + 1,
  };
}

/** The same for a step that has been taken back, and for those that would be redone after it. */
function insertedUndone(
  history: UndoHistory,
  place: number,
  actionName: string,
  current: ProjectData,
  edit: Edit,
): UndoHistory {
  const { redo, height } = history;
  const index = height + redo.length - place;
  const sooner = redo.slice(index);
  const step = { actionName, snapshot: edit(sooner[0]?.snapshot ?? current) };
  return { ...history, redo: [...revisedSteps(redo.slice(0, index), edit), step, ...sooner] };
}

/** Makes the same change in what every step shows. */
function revised(history: UndoHistory, edit: Edit): UndoHistory {
  const { undo, redo } = history;
  return { ...history, undo: revisedSteps(undo, edit), redo: revisedSteps(redo, edit) };
}

function revisedSteps(steps: readonly UndoStep[], edit: Edit): readonly UndoStep[] {
  return steps.map((step) => ({ ...step, snapshot: edit(step.snapshot) }));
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
