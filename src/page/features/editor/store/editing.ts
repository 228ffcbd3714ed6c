/**
 * How edits of an open project become undo steps, and when they are saved. A step is one moment: what
 * takes long is done before it, as pictures are decoded, or follows it, as files are written. The modules
 * of actions beside this one are all built on it.
 */
import { deepEqual } from "#domain/core/deepEqual.ts";
import type { ProjectData } from "#domain/document/ProjectData.ts";
import { type Edit, UndoHistory } from "#domain/document/UndoHistory.ts";
import { createComingPictures } from "./comingPictures.ts";
import { createUndo, type Direction } from "./createUndo.ts";
import type { EditorData, EditorSelection } from "./EditorData.ts";
import type { EditorHost } from "./EditorHost.ts";
import { createFileQueue, type FileQueue } from "./fileQueue.ts";
import { createSaving, type DataStore } from "./saving.ts";
import type { SharedActions } from "./SharedActions.ts";
import { TextEdit } from "./TextEdit.ts";
import { createUnwrittenFiles, type UnwrittenFiles } from "./unwrittenFiles.ts";
import { validSelection } from "./validSelection.ts";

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
  readonly select: (selection: EditorSelection) => void;
  /** Installs a document and schedules a save; no undo step. */
  readonly setDocument: (document: ProjectData, history?: UndoHistory) => void;
  /** The same where only what the user looks at is another. */
  readonly show: (document: ProjectData) => void;
  /** Takes in what is no step: it goes into every step as well, so that undoing one doesn't wipe it. */
  readonly revise: (edit: Edit) => void;
  /** One undo step of the user's keys and presses; none when the edit changes nothing. */
  readonly apply: (actionName: string, edit: Edit) => void;
  /** The same for one that comes by itself, from an agent or a file: an open text stays open. */
  readonly land: (actionName: string, edit: Edit) => void;
  readonly keepTyped: EditingActions["keepTyped"];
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
  /** Takes a step back or forth; its name, if there was one. */
  readonly step: (direction: Direction) => string | undefined;
  /** Runs a step once its pictures are read and those before them in their place, unless it is given up. */
  readonly bring: ReturnType<typeof createComingPictures>["bring"];
  readonly unwritten: UnwrittenFiles;
  readonly files: FileQueue;
  /** Saves what isn't in the document yet. */
  readonly scheduleSave: (isEdit?: boolean) => void;
}

export interface EditingActions {
  readonly apply: Editing["apply"];
  /** Turns the open text edit and the open burst into their undo steps. Gives the document with these. */
  readonly commitPendingEdits: () => ProjectData;
  /** The same for who isn't the user: a text in which he types stays open. */
  readonly keepTyped: (textEdit?: TextEdit) => ProjectData;
  /** What was typed into the open number field never was. */
  readonly takeBackTyping: () => void;
  readonly undo: () => void;
  readonly redo: () => void;
  /** Ends when all pictures are there that were asked for so far, and their files. */
  readonly settled: () => Promise<void>;
  /** Saves what there is now, without waiting for a pause. Never fails. */
  readonly save: () => Promise<void>;
  /** Finishes and saves everything; true when nothing is left unsaved. Never fails. */
  readonly flush: () => Promise<boolean>;
  /** Lets `flush` wait for what isn't on the way to the disk yet; false for a file that wasn't written. */
  readonly flushAfter: (written: Promise<boolean>) => void;
  readonly setProjectName: (name: string) => void;
  /** Deletes what earlier runs left behind, once a project is open. */
  readonly cleanupResources: () => Promise<void>;
  /** The project isn't open any more: nothing changes or saves it through this store. */
  readonly leave: () => void;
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
  const coming = createComingPictures(() => get().history.undo.at(-1));
  const unwritten = createUnwrittenFiles({
    host,
    files,
    revise,
    onWritten: () => saving.schedule(),
    onRefused: (error) => {
      if (unwritten.hasRefused(get().document)) saving.failed(error);
    },
  });
  const saving = createSaving({
    store,
    host,
    files,
    unwritten,
    projectName,
    isMerging: () => burst !== undefined,
    current: () => TextEdit.written(get().document, get().textEdit),
  });
  const steps = createUndo({
    store,
    host,
    isMerging: () => burst !== undefined,
    commitPendingEdits,
    giveUpPicture: coming.giveUpLast,
    setDocument,
  });

  function setDocument(document: ProjectData, history = get().history, isEdit = true): void {
    if (get().isLeft) return;
    const { document: before, selection, previewingRows, textEdit } = get();
    // First: who hears of the change may ask for a save.
    saving.schedule(isEdit);
    set({
      document,
      history,
      selection: validSelection(selection, document),
      previewingRows: remainingRows(previewingRows, document),
      textEdit: textEdit && TextEdit.following(textEdit, before, document),
    });
  }

  function select(chosen: EditorSelection): void {
    const selection = validSelection(chosen, get().document);
    if (selection !== get().selection) set({ selection });
  }

  function revise(edit: Edit): void {
    const { document } = get();
    const revised = edit(document);
    const history = UndoHistory.revised(get().history, edit);
    if (burst) burst.base = edit(burst.base);
    coming.notCounting(() => {
      if (deepEqual(revised, document)) set({ history });
      else setDocument(revised, history, false);
    });
  }

  function apply(actionName: string, edit: Edit): void {
    commitPendingEdits();
    record(actionName, edit(get().document));
  }

  function land(actionName: string, edit: Edit): void {
    const document = keepTyped();
    coming.notCounting(() => record(actionName, edit(document)));
  }

  function keepTyped(textEdit = get().textEdit): ProjectData {
    closeBurst();
    // Each letter has counted as an edit when it was typed.
    record("Edit Text", TextEdit.written(get().document, textEdit), false);
    return get().document;
  }

  function record(actionName: string, edited: ProjectData, isEdit?: boolean): void {
    const { document, history } = get();
    if (deepEqual(edited, document)) return;
    setDocument(edited, UndoHistory.record(history, actionName, document), isEdit);
  }

  function applyInBurst(
    target: string,
    actionName: string,
    delay: number | undefined,
    edit: Edit,
  ): void {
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
    closeBurst();
    return get().document;
  }

  function closeBurst(): void {
    if (!burst) return;
    const { base, actionName, timer } = burst;
    burst = undefined;
    clearTimeout(timer);
    saving.reschedule();
    const { document, history } = get();
    if (!deepEqual(base, document)) set({ history: UndoHistory.record(history, actionName, base) });
  }

  const underway = new Set<Promise<boolean>>();

  function flushAfter(written: Promise<boolean>): void {
    underway.add(written);
    void written.then(() => underway.delete(written));
  }

  async function settled(): Promise<void> {
    await coming.settled();
    await files.settled();
  }

  async function flush(): Promise<boolean> {
    if (get().isLeft) return true;
    const written = await Promise.all(underway);
    // Again for what was edited or dropped while it saved.
    do {
      await settled();
      commitPendingEdits();
      await saving.saveAndPrune(true);
    } while (
      coming.isBusy() ||
      files.isBusy() ||
      (!saving.isSaved() && get().saveError === undefined)
    );
    return saving.isSaved() && !written.includes(false);
  }

  return {
    get,
    set,
    host,
    select,
    setDocument,
    show: (document) => setDocument(document, get().history, false),
    revise,
    apply,
    land,
    keepTyped,
    applyInBurst,
    applyEdit,
    step: steps.step,
    bring: coming.bring,
    unwritten,
    files,
    scheduleSave: saving.schedule,
    actions: {
      apply,
      commitPendingEdits,
      keepTyped,
      takeBackTyping,
      undo: steps.undo,
      redo: steps.redo,
      settled,
      save: () => saving.saveAndPrune(),
      flush,
      flushAfter,
      setProjectName: saving.setProjectName,
      cleanupResources: saving.cleanupResources,
      leave: () => set({ isLeft: true }),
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
