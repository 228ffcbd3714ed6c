/** Whatever the user does, an agent does beside him and files take, in any order. */
import { setTimeout } from "node:timers/promises";
import { afterEach, expect, test, vi } from "vitest";
import { DocumentEditing } from "#domain/canvas/DocumentEditing.ts";
import { DocumentEncoder } from "#domain/document/DocumentEncoder.ts";
import { ImageResources } from "#domain/document/ImageResources.ts";
import type { ProjectData } from "#domain/document/ProjectData.ts";
import type { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import { LocaleEditing } from "#domain/localization/LocaleEditing.ts";
import { makeDocument, makeLocaleState, makeRow } from "#test/documents.ts";
import { box, type Opened, openDocument, ROW, undoSteps } from "#test/editor/openStore.ts";
import type { EditorState } from "./EditorStore.ts";

/** More orders, from another one on: `ORDERS=3000 FIRST_ORDER=1000`. */
const ORDERS = Number(process.env["ORDERS"] ?? 100);
const FIRST = Number(process.env["FIRST_ORDER"] ?? 1);
/** Fewer steps than can be undone. */
const ACTS = 35;

const OTHER_ROW = "other";
const rows = [
  makeRow({
    id: ROW,
    shapes: [
      box("picture", 0, { type: "image", imageFileName: "a.png" }),
      box("star", 300, { type: "star" }),
      box("title", 600, { type: "text", text: "Hello" }),
      box("phone", 900, { type: "device", screenshotFileName: "a.png" }),
    ],
  }),
  makeRow({ id: OTHER_ROW }),
];
/** The beginning of a PNG file, which tells its size. */
const PHOTO = new Blob([
  new Uint8Array([0x89, 0x50, 0x4e, 0x47, 0x0d, 0x0a, 0x1a, 0x0a, 0, 0, 0, 13, 73, 72, 68, 82]),
  new Uint8Array([0, 0, 1, 0, 0, 0, 2, 0]),
]);
const FRENCH = { code: "fr", label: "French" };

type Act = (state: EditorState, shapeId: string, value: number) => unknown;

const change =
  (values: Partial<CanvasShapeModel>) =>
  (shape: CanvasShapeModel): CanvasShapeModel => ({ ...shape, ...values });

const asAgent = (state: EditorState, edit: (document: ProjectData) => ProjectData) =>
  state.applyAgentEdit("Agent", async (document) => {
    await setTimeout(1);
    return { data: edit(document), result: undefined, writeFiles: () => setTimeout(1) };
  });

const ACTIONS: Readonly<Record<string, Act>> = {
  select: (s, id) => s.selectShape(ROW, id),
  selectToo: (s, id) => s.selectShape(ROW, id, true),
  duplicate: (s) => s.duplicateSelection(),
  copy: (s) => s.copySelection(),
  paste: (s) => s.paste(),
  remove: (s) => s.deleteSelection(),
  nudge: (s) => s.nudge(1, 0),
  lock: (s) => s.toggleLock(),
  undo: (s) => s.undo(),
  undoAgain: (s) => s.undo(),
  redo: (s) => s.redo(),
  openText: (s) => s.beginTextEdit(ROW, "title"),
  type: (s, _, value) => s.updateTextDraft(`Typed ${value}`),
  slide: (s, id, value) => s.updateShape(ROW, id, change({ opacity: value / 100 }), true),
  typeNumber: (s, id, value) => s.updateShape(ROW, id, change({ width: value + 50 }), "typing"),
  takeNumberBack: (s) => s.takeBackTyping(),
  drag: (s, id) => s.beginDrag(ROW, id),
  dragCopy: (s, id) => s.beginDrag(ROW, id, true),
  move: (s, _, value) => s.updateDrag({ dx: value, dy: value }, 0),
  resize: (s, id) => s.beginResize(ROW, id, "right"),
  pull: (s, _, value) => s.updateResize({ dx: value, dy: 0 }, false, 0),
  sweep: (s) => s.beginMarquee(ROW, { x: 0, y: 0 }),
  sweepOn: (s, _, value) => s.updateMarquee({ x: value * 10, y: 900 }),
  release: (s) => release(s),
  giveUp: (s) => s.cancelGesture(),
  drop: (s, _, value) => s.addImageShape(ROW, { x: value, y: value }, PHOTO),
  import: (s) => s.importScreenshots(ROW, [PHOTO, PHOTO]),
  replacePicture: (s) => s.setShapeImage(ROW, "picture", PHOTO),
  capture: (s) => s.setShapeImage(ROW, "phone", PHOTO),
  fill: (s, id) => s.setShapeFillImage(ROW, id, PHOTO),
  save: (s) => s.save(),
  duplicateRow: (s) => s.duplicateRow(ROW),
  removeRow: (s) => s.deleteRow(OTHER_ROW),
  collapse: (s) => s.toggleRowCollapsed(OTHER_ROW),
  duplicateScreenshot: (s) =>
    s.duplicateTemplate(ROW, s.document.rows.find(({ id }) => id === ROW)!.templates[0]!.id),
  view: (s, _, value) => s.setActiveLocale(value % 2 === 0 ? "en" : "de"),
  addLanguage: (s) => s.addLocale(FRENCH),
  removeLanguage: (s) => s.removeLocale(FRENCH.code),
  agentMoves: (s, id, value) =>
    asAgent(s, (data) => DocumentEditing.updateShape(data, ROW, id, change({ y: value }))),
  agentTranslates: (s, _, value) =>
    asAgent(s, (data) => LocaleEditing.setTranslation(data, "title", "de", `Wort ${value}`)),
  agentUndoes: (s) => {
    release(s);
    return s.travel("undo").catch((error: Error) => {
      if (!error.message.includes("is writing a text")) throw error;
    });
  },
};

function release(state: EditorState): void {
  state.endGesture();
  state.endMarquee();
}

/** The same numbers for the same seed, below a limit. */
function numbers(seed: number): (below: number) => number {
  let state = seed * 2654435761;
  return (below) => {
    state = (state + 0x6d2b79f5) | 0;
    const mixed = Math.imul(state ^ (state >>> 15), 1 | state);
    return (((mixed ^ (mixed >>> 14)) >>> 0) % 65_536) % below;
  };
}

/** The document without the user's view, which no undo changes. */
function saved(document: ProjectData): string {
  const { localeState, rows } = document;
  const seen = {
    ...document,
    modifiedAt: 0,
    localeState: localeState && { ...localeState, activeLocaleCode: "en" },
    rows: rows.map((row) => ({ ...row, isCollapsed: false })),
  };
  return DocumentEncoder.projectJson(seen);
}

/** Stands in for the browser's decoder. */
vi.stubGlobal("createImageBitmap", async () => ({ width: 256, height: 512, close: () => {} }));

/** Keeps the project's files, each after a while. */
function keepFiles(host: Opened["host"], wait: () => Promise<unknown>): ReadonlySet<string> {
  const files = new Set(["a.png"]);
  host.copyResources = async (copies) => {
    await wait();
    const found = copies.filter(({ from }) => files.has(from)).map(({ to }) => to);
    for (const name of found) files.add(name);
    return found;
  };
  host.writeResource = async (name) => {
    await wait();
    files.add(name);
  };
  host.pruneImages = async (candidates, retained) => {
    await wait();
    return candidates.filter((name) => !retained.includes(name) && files.delete(name));
  };
  return files;
}

/** Any of the acts, with the shape and the number that it gets. */
function actAtRandom(state: EditorState, next: (below: number) => number, acts: readonly string[]) {
  const name = acts[next(acts.length)]!;
  const { shapes = [] } = state.document.rows.find(({ id }) => id === ROW) ?? {};
  const result = ACTIONS[name]!(state, shapes[next(shapes.length || 1)]?.id ?? "none", next(100));
  return { name, result };
}

afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

test("each step is taken back and redone to the byte", { timeout: ORDERS * 300 }, async () => {
  const failures = vi.spyOn(console, "error");
  const first = makeDocument(rows, makeLocaleState(["en", "de"]));
  for (let seed = FIRST; seed < FIRST + ORDERS; seed += 1) {
    const next = numbers(seed);
    const { store, host } = openDocument(first);
    const files = keepFiles(host, () => setTimeout(next(4)));
    host.idleHands = () => setTimeout(next(4));
    const { readPicture } = host;
    host.readPicture = (file) => setTimeout(next(4)).then(() => readPicture(file, false));
    const done: string[] = [`order ${seed}`];
    const results: unknown[] = [];
    for (let act = 0; act < ACTS; act += 1) {
      const { name, result } = actAtRandom(store.getState(), next, Object.keys(ACTIONS));
      done.push(name);
      results.push(result);
      if (next(3) === 0) await setTimeout(next(4));
    }
    const state = store.getState();
    release(state);
    await Promise.all(results);
    await state.settled();
    state.commitPendingEdits();

    const order = done.join(" ");
    await state.flush();
    const shown = () => {
      const { document } = store.getState();
      const missing = [...ImageResources.referenced(document)].filter((name) => !files.has(name));
      expect(missing, order).toEqual([]);
      return saved(document);
    };
    while (store.getState().history.redo.length > 0) {
      state.redo();
      shown();
    }
    const { undo } = store.getState().history;
    const states = [shown()];
    for (const { actionName } of undo.toReversed()) {
      state.undo();
      expect(shown(), `${order}: ${actionName}`).not.toBe(states.at(-1));
      states.push(shown());
    }
    expect(states.at(-1), order).toBe(saved(first));
    for (const before of states.toReversed().slice(1)) {
      state.redo();
      expect(shown(), order).toBe(before);
    }
    expect(failures.mock.calls, order).toEqual([]);
  }
});

/** What the user does alone; agents wait for their own files. */
const OWN_ACTS = Object.keys(ACTIONS).filter((name) => !name.startsWith("agent"));

/** The same work on disks of any speed, with the same ids. */
async function work(seed: number, msForFile: number) {
  let ids = 0;
  vi.spyOn(crypto, "randomUUID").mockImplementation(() => `0-0-0-0-${(ids += 1)}`);
  const next = numbers(seed);
  const { store, host } = openDocument(makeDocument(rows, makeLocaleState(["en", "de"])));
  const wait = () => new Promise((resolve) => globalThis.setTimeout(resolve, msForFile));
  keepFiles(host, msForFile === 0 ? () => Promise.resolve() : wait);
  const done: string[] = [];
  for (let act = 0; act < ACTS; act += 1) {
    done.push(actAtRandom(store.getState(), next, OWN_ACTS).name);
    await vi.advanceTimersByTimeAsync(1);
  }
  const { document, selection } = store.getState();
  const shown = { document: saved(document), selection, steps: undoSteps(store) };
  await vi.advanceTimersByTimeAsync(ACTS * ACTS * msForFile);
  return { shown, order: `order ${seed}: ${done.join(" ")}` };
}

test("a slow disk changes nothing", { timeout: ORDERS * 300 }, async () => {
  vi.useFakeTimers();
  for (let seed = FIRST; seed < FIRST + ORDERS; seed += 1) {
    const { shown, order } = await work(seed, 0);
    expect((await work(seed, 40)).shown, order).toEqual(shown);
  }
});
