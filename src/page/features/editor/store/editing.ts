/**
 * How edits of an open project become undo steps, and when they are saved. An edit runs at once. One
 * that needs files lands when they are written, on the document as it is by then, and disturbs nothing
 * that the user has begun since. The modules of actions beside this one are all built on it.
 */
import { deepEqual } from "#domain/core/deepEqual.ts";
import type { ProjectData } from "#domain/document/ProjectData.ts";
import { UndoHistory } from "#domain/document/UndoHistory.ts";
import type { EditorData } from "./EditorData.ts";
import type { EditorHost } from "./EditorHost.ts";
import { createSelecting, type Selecting, validSelection } from "./createSelecting.ts";
import { createFileQueue } from "./fileQueue.ts";
import { createLandings } from "./createLandings.ts";
import type { AddStep, Edit, Landing } from "./Landing.ts";
import { keepingText } from "./keepingText.ts";
import { createUndo, type Direction } from "./createUndo.ts";
import { createSaving, type DataStore } from "./saving.ts";
import type { SharedActions } from "./SharedActions.ts";
import { TextEdit } from "./TextEdit.ts";

/** Nudges closer together than this make one undo step. */
export const NUDGE_UNDO_DELAY_MS = 400;
/** The same for slider drags and typing into panels. */
const CONTINUOUS_UNDO_DELAY_MS = 500;

/**
 * Whether more edits of the same target follow that make one undo step with this one: at once, as in a
 * drag, or for as long as a number is typed, which can be taken back as a whole.
 */
export type Continuous = boolean | "typing";

/** Quick edits of one target, which together make one undo step. */
interface Burst {
  readonly target: string;
  base: ProjectData;
  readonly isTyping: boolean;
  actionName: string;
  timer: ReturnType<typeof setTimeout> | undefined;
}

/** What the modules of actions are built on. */
export interface Editing {
  readonly get: () => EditorData & EditingActions & SharedActions;
  readonly set: (patch: Partial<EditorData>) => void;
  readonly host: EditorHost;
  readonly select: Selecting["select"];
  readonly bring: Selecting["bring"];
  readonly withSelection: Selecting["withSelection"];
  /** Work on files that ends in a step of the user's, in its turn. */
  readonly addStep: AddStep;
  /** The same for work that nobody undoes, or that somebody else has asked for. */
  readonly addFileWork: (task: () => Promise<void>) => Promise<void>;
  /** Installs a document and schedules a save; no undo step. */
  readonly setDocument: (document: ProjectData, history?: UndoHistory) => void;
  /** Takes in what is no step: it goes into every step as well, so that undoing one doesn't wipe it. */
  readonly revise: (edit: Edit) => void;
  /** One undo step; none when the edit changes nothing. */
  readonly apply: (actionName: string, edit: Edit) => void;
  /** The same for a step that somebody else has made, or that comes late. */
  readonly landing: () => Landing;
  /**
   * Shows the edited document at once; its undo step comes when the burst closes, after the delay or,
   * without one, with the next edit.
   */
  readonly applyInBurst: (
    target: string,
    actionName: string,
    delay: number | undefined,
    edit: Edit,
  ) => void;
  /** Calls `apply` or `applyInBurst`, as `continuous` says. */
  readonly applyEdit: (
    target: string,
    actionName: string,
    continuous: Continuous,
    edit: Edit,
  ) => void;
  /** Saves what isn't in the document yet. */
  readonly scheduleSave: () => void;
}

export interface EditingActions {
  readonly apply: Editing["apply"];
  /** Turns the open text edit and the open burst into their undo steps. Gives the document with these. */
  readonly commitPendingEdits: () => ProjectData;
  /** What was typed into the open number field never was. */
  readonly takeBackTyping: () => void;
  readonly undo: () => void;
  readonly redo: () => void;
  /** The same for an agent, once the user neither drags nor types: the step's name, if there was one. */
  readonly travel: (direction: Direction) => Promise<string | undefined>;
  /** Ends when everything has landed that was asked for so far. */
  readonly settled: () => Promise<void>;
  readonly hasSelectedShapes: Selecting["hasSelectedShapes"];
  /** Saves what there is now, without waiting for a pause. Never fails. */
  readonly save: () => Promise<void>;
  /** Finishes and saves everything; true when nothing is left unsaved. Never fails. */
  readonly flush: () => Promise<boolean>;
  /** Lets `flush` wait for what isn't on the way to the disk yet; false for a file that wasn't written. */
  readonly flushAfter: (written: Promise<boolean>) => void;
  readonly setProjectName: (name: string) => void;
  /** Deletes what earlier runs left behind, once a project is open. */
  readonly cleanupResources: () => Promise<void>;
  readonly dismissSaveError: () => void;
  readonly reportEditError: (message: string) => void;
  readonly dismissEditError: () => void;
}

export function createEditing(
  store: DataStore<ReturnType<Editing["get"]>>,
  projectName: string,
  host: EditorHost,
): Editing & { readonly actions: EditingActions } {
  const get = store.getState;
  const set = store.setState;
  let burst: Burst | undefined;

  const files = createFileQueue();
  const saving = createSaving({
    store,
    host,
    files,
    projectName,
    isMerging: () => burst !== undefined,
    current: () => TextEdit.written(get().document, get().textEdit),
  });

  const landings = createLandings({
    store,
    files,
    burst: () => burst,
    closeBurst,
    setDocument,
  });
  const { addStep, landing } = landings;
  const steps = createUndo({
    store,
    host,
    files,
    landings,
    isMerging: () => burst !== undefined,
    commitPendingEdits,
    closeBurst,
    setDocument,
  });
  const selecting = createSelecting({ store, host, addStep, runLate });

  function setDocument(document: ProjectData, history = get().history): void {
    const { document: before, selection, previewingRows, textEdit } = get();
    // First: who hears of the change may ask for a save.
    saving.schedule();
    set({
      document,
      history,
      selection: validSelection(selection, document),
      previewingRows: remainingRows(previewingRows, document),
      textEdit: textEdit && TextEdit.following(textEdit, before, document),
    });
  }

  function revise(edit: Edit): void {
    const { document, history } = get();
    const revised = edit(document);
    if (deepEqual(revised, document)) return;
    if (burst) burst.base = edit(burst.base);
    setDocument(revised, UndoHistory.revised(history, edit));
  }

  /** While a command runs that had to wait: it ends nothing that the user has begun since. */
  let late: Landing | undefined;

  function runLate<Result>(where: Landing, command: () => Result): Result {
    late = where;
    try {
      return keepingText(store, command);
    } finally {
      late = undefined;
    }
  }

  function apply(actionName: string, edit: Edit): void {
    if (late) {
      late.land(actionName, edit);
      return;
    }
    commitPendingEdits();
    const base = get().document;
    const edited = edit(base);
    if (!deepEqual(edited, base)) setDocument(edited, recorded(actionName, base));
  }

  /** The history with a new step of the user's. */
  function recorded(actionName: string, base: ProjectData): UndoHistory {
    landings.endRedo();
    return UndoHistory.record(get().history, actionName, base);
  }

  function applyInBurst(
    target: string,
    actionName: string,
    delay: number | undefined,
    edit: Edit,
  ): void {
    if (late) {
      late.land(actionName, edit);
      return;
    }
    const edited = edit(get().document);
    if (steps.isDragTakenBack() || deepEqual(edited, get().document)) return;
    const isTyping = delay === undefined;
    if (burst && !(burst.target === target && burst.isTyping === isTyping)) commitPendingEdits();
    burst ??= { target, base: get().document, isTyping, actionName, timer: undefined };
    burst.actionName = actionName;
    clearTimeout(burst.timer);
    if (!isTyping) closeBurstAfter(burst, delay);
    setDocument(edited);
  }

  /** A drag that pauses is still one drag. */
  function closeBurstAfter(open: Burst, delay: number): void {
    open.timer = setTimeout(() => {
      if (host.heldPress?.() === undefined) closeBurst();
      else closeBurstAfter(open, delay);
    }, delay);
  }

  function applyEdit(target: string, actionName: string, continuous: Continuous, edit: Edit): void {
    const delay = continuous === "typing" ? undefined : CONTINUOUS_UNDO_DELAY_MS;
    get().commitTextEdit();
    if (!continuous) apply(actionName, edit);
    else applyInBurst(target, actionName, delay, edit);
  }

  function takeBackTyping(): void {
    if (!burst?.isTyping) return;
    const { base } = burst;
    burst = undefined;
    setDocument(base);
  }

  function commitPendingEdits(): ProjectData {
    get().commitTextEdit();
    if (!late) closeBurst();
    return get().document;
  }

  function closeBurst(): void {
    if (!burst) return;
    const { base, actionName, timer } = burst;
    burst = undefined;
    clearTimeout(timer);
    saving.reschedule();
    if (!deepEqual(base, get().document)) set({ history: recorded(actionName, base) });
  }

  const underway = new Set<Promise<boolean>>();

  function flushAfter(written: Promise<boolean>): void {
    underway.add(written);
    void written.then(() => underway.delete(written));
  }

  async function flush(): Promise<boolean> {
    const written = await Promise.all(underway);
    // Again for what was edited while it saved.
    do {
      await files.settled();
      commitPendingEdits();
      await saving.saveAndPrune(true);
    } while (files.isBusy() || (!saving.isSaved() && get().saveError === undefined));
    return saving.isSaved() && !written.includes(false);
  }

  return {
    get,
    set,
    host,
    select: selecting.select,
    bring: selecting.bring,
    withSelection: selecting.withSelection,
    addStep,
    addFileWork: files.add,
    setDocument,
    revise,
    apply,
    landing,
    applyInBurst,
    applyEdit,
    scheduleSave: saving.schedule,
    actions: {
      apply,
      commitPendingEdits,
      takeBackTyping,
      undo: steps.undo,
      redo: steps.redo,
      travel: steps.travel,
      settled: files.settled,
      hasSelectedShapes: selecting.hasSelectedShapes,
      save: () => saving.saveAndPrune(),
      flush,
      flushAfter,
      setProjectName: saving.setProjectName,
      cleanupResources: saving.cleanupResources,
      dismissSaveError: () => set({ saveError: undefined }),
      reportEditError: (message) => set({ editError: message }),
      dismissEditError: () => set({ editError: undefined }),
    },
  };
}

function remainingRows(ids: ReadonlySet<string>, { rows }: ProjectData): ReadonlySet<string> {
  const remaining = rows.filter(({ id }) => ids.has(id)).map(({ id }) => id);
  return remaining.length === ids.size ? ids : new Set(remaining);
}
