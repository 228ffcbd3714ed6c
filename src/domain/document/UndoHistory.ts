import type { ProjectData } from "./ProjectData.ts";

/** An edit of a document. One that changes nothing gives the same record. */
export type Edit = (document: ProjectData) => ProjectData;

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
}

export interface UndoResult {
  readonly history: UndoHistory;
  readonly snapshot: ProjectData;
}

const DEPTH = 50;

export const UndoHistory = { DEPTH, empty, record, revised, undo, redo };

function empty(): UndoHistory {
  return { undo: [], redo: [] };
}

/** `base` is the document as it was before the edit. */
function record(history: UndoHistory, actionName: string, base: ProjectData): UndoHistory {
  return {
    undo: [...history.undo, { actionName, snapshot: base }].slice(-DEPTH),
    redo: [],
  };
}

/** Makes the same change in what every step shows. */
function revised(history: UndoHistory, edit: Edit): UndoHistory {
  const revisedStep = (step: UndoStep): UndoStep => {
    const snapshot = edit(step.snapshot);
    return snapshot === step.snapshot ? step : { ...step, snapshot };
  };
  return { undo: history.undo.map(revisedStep), redo: history.redo.map(revisedStep) };
}

function undo(history: UndoHistory, current: ProjectData): UndoResult | undefined {
  const step = history.undo.at(-1);
  if (!step) return undefined;
  const redone = { actionName: step.actionName, snapshot: current };
  return {
    history: {
      undo: history.undo.slice(0, -1),
      redo: [...history.redo, redone],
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
    },
    snapshot: step.snapshot,
  };
}
