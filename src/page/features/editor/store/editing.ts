/**
 * How edits of an open project become undo steps, in which order they run, and when they are saved.
 * The modules of actions beside this one are all built on it.
 */
import { deepEqual } from "#domain/core/deepEqual.ts";
import type { ProjectData } from "#domain/document/ProjectData.ts";
import { ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";
import { UndoHistory } from "#domain/document/UndoHistory.ts";
import { type EditorData, type EditorSelection, NO_SHAPES } from "./EditorData.ts";
import type { EditorHost } from "./EditorHost.ts";
import { createLane, type Lane } from "./lane.ts";
import { createSaving, type DataStore } from "./saving.ts";
import type { SharedActions } from "./SharedActions.ts";
import { withTextDraft } from "./withTextDraft.ts";

/** Nudges closer together than this make one undo step. */
export const NUDGE_UNDO_DELAY_MS = 400;
/** The same for slider drags and typing into panels. */
const CONTINUOUS_UNDO_DELAY_MS = 500;

export type Edit = (document: ProjectData) => ProjectData;

/**
 * Whether more edits of the same target follow that make one undo step with this one: at once, as in a
 * drag, or for as long as a number is typed, which can be taken back as a whole.
 */
export type Continuous = boolean | "typing";

/** Quick edits of one target, which together make one undo step. */
interface Burst {
  readonly target: string;
  readonly base: ProjectData;
  readonly isTyping: boolean;
  actionName: string;
  timer: ReturnType<typeof setTimeout> | undefined;
}

/** What the modules of actions are built on. */
export interface Editing {
  readonly get: () => EditorData & EditingActions & SharedActions;
  readonly set: (patch: Partial<EditorData>) => void;
  readonly host: EditorHost;
  readonly ordered: Lane["ordered"];
  readonly withFiles: Lane["withFiles"];
  /** Installs a document and schedules a save; no undo step. */
  readonly setDocument: (document: ProjectData, history?: UndoHistory) => void;
  /** One undo step, in order behind file-backed edits. */
  readonly apply: (actionName: string, edit: Edit) => void;
  /** One undo step now; none when the edit changes nothing. */
  readonly applyNow: (actionName: string, edit: Edit) => void;
  /**
   * Shows the edited document at once; its undo step comes when the burst closes, after the delay or,
   * without one, with the next edit.
   */
  readonly applyInBurst: (
    target: string,
    actionName: string,
    delay: number | undefined,
    edited: ProjectData,
  ) => void;
  /** One of the two, from inside `ordered` only. */
  readonly applyEdit: (
    target: string,
    actionName: string,
    continuous: Continuous,
    edit: Edit,
  ) => void;
  /** For what is saved though it isn't in the document yet. */
  readonly scheduleSave: () => void;
}

export interface EditingActions {
  readonly apply: Editing["apply"];
  /** Turns the open text edit and the open burst into their undo steps. */
  readonly commitPendingEdits: () => void;
  /** What was typed into the open number field never was. */
  readonly takeBackTyping: () => void;
  readonly undo: () => void;
  readonly redo: () => void;
  /** The same for who waits to hear which step it was; undefined when there was none. */
  readonly travel: (direction: "undo" | "redo") => Promise<string | undefined>;
  /** Ends when every task queued so far has ended. */
  readonly settled: () => Promise<void>;
  /** Saves what there is now, without waiting for a pause. Never fails. */
  readonly save: () => Promise<void>;
  /** Finishes and saves everything; true when nothing is left unsaved. Never fails. */
  readonly flush: () => Promise<boolean>;
  /** Lets `flush` wait for a picture that the user saves; it tells whether its file was written. */
  readonly flushAfter: (written: Promise<boolean>) => void;
  readonly setProjectName: (name: string) => void;
  /** Once a project is open: deletes what earlier runs left behind. */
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

  const lane = createLane(() => get().commitTextEdit());
  const saving = createSaving({
    store,
    host,
    lane,
    projectName,
    isMerging: () => burst !== undefined,
    current: () => withTextDraft(get().document, get().textEdit),
  });

  function setDocument(document: ProjectData, history = get().history): void {
    const { selection, previewingRows } = get();
    saving.noteImages(document);
    set({
      document,
      history,
      selection: validSelection(selection, document),
      previewingRows: remainingRows(previewingRows, document),
    });
    saving.schedule();
  }

  function applyNow(actionName: string, edit: Edit): void {
    commitPendingEdits();
    const { document: base, history } = get();
    const edited = edit(base);
    if (deepEqual(edited, base)) return;
    setDocument(edited, UndoHistory.record(history, actionName, base));
  }

  function applyInBurst(
    target: string,
    actionName: string,
    delay: number | undefined,
    edited: ProjectData,
  ): void {
    if (deepEqual(edited, get().document)) return;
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
      if (host.isPointerHeld?.()) closeBurstAfter(open, delay);
      else commitPendingEdits();
    }, delay);
  }

  function applyEdit(target: string, actionName: string, continuous: Continuous, edit: Edit): void {
    const delay = continuous === "typing" ? undefined : CONTINUOUS_UNDO_DELAY_MS;
    if (!continuous) applyNow(actionName, edit);
    else applyInBurst(target, actionName, delay, edit(get().document));
  }

  function takeBackTyping(): void {
    lane.ordered(() => {
      if (!burst?.isTyping) return;
      const { base } = burst;
      burst = undefined;
      setDocument(base);
    });
  }

  function commitPendingEdits(): void {
    get().commitTextEdit();
    if (!burst) return;
    const { base, actionName, timer } = burst;
    burst = undefined;
    clearTimeout(timer);
    saving.reschedule();
    const { document, history } = get();
    if (!deepEqual(base, document)) {
      set({ history: UndoHistory.record(history, actionName, base) });
    }
  }

  function apply(actionName: string, edit: Edit): void {
    lane.ordered(() => applyNow(actionName, edit));
  }

  function travel(direction: "undo" | "redo"): Promise<string | undefined> {
    return new Promise((resolve) => {
      lane.ordered(() => {
        commitPendingEdits();
        const { history, document } = get();
        const step = UndoHistory[direction](history, document);
        if (step) setDocument(step.snapshot, step.history);
        resolve(step && history[direction].at(-1)?.actionName);
      });
    });
  }

  const pictures = new Set<Promise<boolean>>();

  function flushAfter(written: Promise<boolean>): void {
    pictures.add(written);
    void written.then(() => pictures.delete(written));
  }

  async function flush(): Promise<boolean> {
    const written = await Promise.all(pictures);
    // Again for what was edited while it saved.
    do {
      await lane.settled();
      commitPendingEdits();
      await saving.saveAndPrune(true);
    } while (lane.isBusy() || (!saving.isSaved() && get().saveError === undefined));
    return saving.isSaved() && !written.includes(false);
  }

  return {
    get,
    set,
    host,
    ordered: lane.ordered,
    withFiles: lane.withFiles,
    setDocument,
    apply,
    applyNow,
    applyInBurst,
    applyEdit,
    scheduleSave: saving.schedule,
    actions: {
      apply,
      commitPendingEdits,
      takeBackTyping,
      undo: () => void travel("undo"),
      redo: () => void travel("redo"),
      travel,
      settled: lane.settled,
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

/** Drops what the document no longer has or shows; an unchanged selection stays the very same record. */
function validSelection(selection: EditorSelection, { rows }: ProjectData): EditorSelection {
  const { rowId, shapeIds } = selection;
  if (rowId === undefined) return selection;
  const row = rows.find(({ id }) => id === rowId);
  if (!row) return { shapeIds: NO_SHAPES };
  const shapes = ScreenshotRow.editableShapes(row);
  const kept = shapes.filter(({ id }) => shapeIds.has(id)).map(({ id }) => id);
  return kept.length === shapeIds.size ? selection : { rowId, shapeIds: new Set(kept) };
}

function remainingRows(ids: ReadonlySet<string>, { rows }: ProjectData): ReadonlySet<string> {
  const remaining = rows.filter(({ id }) => ids.has(id)).map(({ id }) => id);
  return remaining.length === ids.size ? ids : new Set(remaining);
}
