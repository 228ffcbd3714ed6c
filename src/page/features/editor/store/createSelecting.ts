import { ProjectData } from "#domain/document/ProjectData.ts";
import { ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";
import { type EditorSelection, NO_SHAPES } from "./EditorData.ts";
import type { EditorHost } from "./EditorHost.ts";
import type { AddStep, Landing } from "./Landing.ts";
import type { DataStore } from "./saving.ts";

type Bringing = (landing: Landing) => Promise<EditorSelection | undefined>;

/** What a command selects, if anything, at once or by work on files. */
export type Brought = EditorSelection | Bringing | undefined;

/** Something that was asked for and will be selected once its files are there. */
interface Arrival {
  selection: EditorSelection;
}

const NOTHING: EditorSelection = { shapeIds: NO_SHAPES };

interface SelectingOptions {
  readonly store: DataStore;
  readonly host: EditorHost;
  readonly addStep: AddStep;
  /** Runs a command whose steps land there. */
  readonly runLate: <Result>(where: Landing, command: () => Result) => Result;
}

export type Selecting = ReturnType<typeof createSelecting>;

/** What is selected: what the user has chosen, or what he has asked for and still waits for files. */
export function createSelecting({ store, host, addStep, runLate }: SelectingOptions) {
  const { getState: get, setState: set } = store;
  let coming: Arrival | undefined;

  /** The user's choice. What comes later leaves it alone. */
  function select(chosen: EditorSelection): void {
    coming = undefined;
    show(chosen);
  }

  function show(chosen: EditorSelection): void {
    const selection = validSelection(chosen, get().document);
    if (selection !== get().selection) set({ selection });
  }

  const isTyping = () => get().textEdit !== undefined || host.isInField?.() === true;

  /**
   * Selects what the work brings, unless the user has selected something else or types by then. What
   * takes a while names its row, which is selected until then: no shape seems to be that isn't meant.
   */
  function bring(work: Bringing, rowId?: string): Promise<void> {
    const arrival: Arrival = { selection: NOTHING };
    if (rowId !== undefined && !isTyping()) set({ selection: { rowId, shapeIds: NO_SHAPES } });
    coming = arrival;
    return addStep(async (landing) => {
      try {
        arrival.selection = (await work(landing)) ?? NOTHING;
      } finally {
        const isAwaited = coming === arrival;
        if (isAwaited) coming = undefined;
        const isThere = arrival.selection !== NOTHING && !landing.isUndone();
        if (isAwaited && isThere && !isTyping()) {
          show(arrival.selection);
        }
      }
    });
  }

  /**
   * Runs a command on what is selected at this moment. Right after something was asked for that brings
   * its own selection, that is what it brings.
   */
  function withSelection(command: (selection: EditorSelection) => Brought | void): void {
    const arrival = coming;
    if (arrival) {
      void bring(async (landing) => {
        const late = runLate(landing, () => command(arrival.selection));
        const brought = late ?? arrival.selection;
        return typeof brought === "function" ? await brought(landing) : brought;
      });
      return;
    }
    const brought = command(get().selection);
    if (typeof brought === "function") void bring(brought);
    else if (brought) select(brought);
  }

  return {
    select,
    bring,
    withSelection,
    /** Whether a command for selected shapes has any, or will have. */
    hasSelectedShapes: (): boolean => coming !== undefined || get().selection.shapeIds.size > 0,
  };
}

/** Drops what the document no longer has or shows; an unchanged selection stays the very same record. */
export function validSelection(selection: EditorSelection, document: ProjectData): EditorSelection {
  const { rowId, shapeIds } = selection;
  if (rowId === undefined) return selection;
  const row = ProjectData.row(document, rowId);
  if (!row) return NOTHING;
  const shapes = ScreenshotRow.editableShapes(row);
  const kept = shapes.filter(({ id }) => shapeIds.has(id)).map(({ id }) => id);
  return kept.length === shapeIds.size ? selection : { rowId, shapeIds: new Set(kept) };
}
