/** Tables of the editor store's actions: each row is one action on the same small document. */
import { expect, test } from "vitest";
import { CodableColor } from "#domain/document/fills/CodableColor.ts";
import { ScreenshotTemplate } from "#domain/document/rows/ScreenshotTemplate.ts";
import type { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import type { EditorState } from "#page/features/editor/store/EditorStore.ts";
import { makeDocument, makeLocaleState, makeRow } from "../documents.ts";
import { box, type Opened, openDocument, ROW, undoSteps, useFakeTimers } from "./openStore.ts";

type Act = (state: EditorState) => unknown;

/**
 * The undo steps that the action makes, what is selected before it, the action, and what it changes.
 * Selection, languages and the order of things must stay as they were unless the last names them.
 */
export type ActionRow = readonly [steps: string, selected: string, act: Act, changes: Changes];

export const NO_STEP = "no step";
export const RED = CodableColor.make(1, 0, 0);
export const SVG = '<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 2 1"/>';

export function testActions(rows: readonly ActionRow[]): void {
  useFakeTimers();
  test.each(rows)('%s, with "%s" selected', async (steps, selected, act, changes) => {
    const { store } = openRows();
    const start = store.getState();
    start.selectShapes(ROW, new Set(selected.split(" ")));
    const { lists } = view(store.getState());
    await act(start);
    start.commitPendingEdits();
    await start.settled();
    const { row, shapes, ...changedLists } = changes;
    const after = view(store.getState());
    expect(after.lists).toEqual({ ...lists, ...changedLists });
    expect(after).toMatchObject({ ...(row && { row }), ...(shapes && { shapes }) });

    const done = undoSteps(store);
    expect(done.join(", ") || NO_STEP).toBe(steps);
    if (done.length === 0) return;
    for (const _ of done) start.undo();
    // The viewed language is no step.
    start.setActiveLocale("en");
    expect(store.getState().document).toEqual(start.document);
  });
}

/** Actions that follow each other. */
export function inTurn(...acts: readonly Act[]): Act {
  return async (state) => {
    for (const act of acts) await act(state);
  };
}

export const halved = (shape: CanvasShapeModel): CanvasShapeModel => ({ ...shape, opacity: 0.5 });

/**
 * Three rows, of which the middle one has three screenshots of 1000 by 2000. In the first stand "a",
 * "b" (locked) and the text "title", in the second "phone". English is the base; German has a title.
 */
export function openRows(): Opened {
  const shapes = [
    box("a", 100),
    box("b", 300, { y: 700, width: 200, height: 300, isLocked: true }),
    box("title", 600, { type: "text", text: "Hello", fontSize: 40 }),
    box("phone", 1100, { type: "device", deviceCategory: "iphone", screenshotFileName: "p.png" }),
  ];
  const templates = ["1", "2", "3"].map((id, index) => ({ ...ScreenshotTemplate.make(index), id }));
  const rows = [
    makeRow({ id: "top" }),
    makeRow({ id: ROW, templates, shapes }),
    makeRow({ id: "end" }),
  ];
  const languages = makeLocaleState(["en", "de", "fr"], { de: { title: { text: "Hallo" } } });
  return openDocument(makeDocument(rows, languages));
}

const NAMED = new Set([ROW, "top", "end", "1", "2", "3", "a", "b", "title", "phone"]);
/** What an action made has an id of its own. */
const nameOf = ({ id }: { readonly id: string }): string => (NAMED.has(id) ? id : "new");

function view({ document, selection }: EditorState) {
  const row = document.rows.find(({ id }) => id === ROW);
  const { locales = [], activeLocaleCode, overrides } = document.localeState ?? {};
  const { rowId } = selection;
  return {
    lists: {
      rows: document.rows.map(nameOf),
      screenshots: row?.templates.map(nameOf),
      /** The backmost first. */
      order: row?.shapes.map(nameOf),
      selectedRow: rowId === undefined ? undefined : nameOf({ id: rowId }),
      selected: [...selection.shapeIds].map((id) => nameOf({ id })),
      languages: locales.map(({ code }) => code),
      language: activeLocaleCode,
      germanTitle: overrides?.["de"]?.["title"]?.text,
      palette: document.palette,
    },
    row,
    shapes: Object.fromEntries(row?.shapes.map((shape) => [nameOf(shape), shape]) ?? []),
  };
}

type View = ReturnType<typeof view>;

interface Changes extends Partial<View["lists"]> {
  /** Some fields of the middle row, and of its shapes. */
  readonly row?: object;
  readonly shapes?: Readonly<Record<string, object>>;
}
