import { expect, test, vi } from "vitest";
import { makeLocaleState } from "#test/documents.ts";
import { box, open, ROW, shapesOf, undoSteps, useFakeTimers } from "#test/editor/openStore.ts";
import { TranslationCatalog } from "#domain/localization/translations/TranslationCatalog.ts";

const THRESHOLD = 4;

useFakeTimers();

test("quick nudges make one step, a pause or another edit closes it, and undo takes it back whole", async () => {
  const { store } = open([box("a", 0), box("b", 300)]);
  const { selectShapes, nudge, undo, redo, deleteShape } = store.getState();
  selectShapes(ROW, new Set(["a", "b"]));
  for (let press = 0; press < 3; press++) {
    nudge(1, 0);
    await vi.advanceTimersByTimeAsync(300);
  }
  await vi.advanceTimersByTimeAsync(200);
  nudge(10, 0);
  expect(undoSteps(store)).toEqual(["Move Shapes"]);
  deleteShape(ROW, "b");
  expect(undoSteps(store)).toEqual(["Move Shapes", "Move Shapes", "Delete Shape"]);
  undo();
  undo();
  expect(shapesOf(store).map(({ x }) => x)).toEqual([3, 303]);
  redo();
  expect(shapesOf(store).map(({ x }) => x)).toEqual([13, 313]);
});

test("undoing to the start and redoing to the end gives equal documents; an edit that changes nothing is no step", () => {
  const { store, saves } = open([box("a", 0)]);
  const state = store.getState();
  const documents = [state.document];
  state.insertShape("text", { rowId: ROW, center: { x: 300, y: 400 } });
  documents.push(store.getState().document);
  state.bringSelectionToFront();
  state.addRow();
  documents.push(store.getState().document);
  expect(undoSteps(store)).toEqual(["Add Shape", "Add New Row"]);
  for (const document of documents.toReversed()) {
    expect(store.getState().document).toEqual(document);
    state.undo();
  }
  for (const document of documents) {
    expect(store.getState().document).toEqual(document);
    state.redo();
  }
  expect(saves).toEqual([]);
});

test("an edit waits behind a duplicate's files and then acts on the copies", async () => {
  const { store, host } = open([box("a", 0, { type: "image", imageFileName: "a.png" })]);
  const { selectShape, duplicateSelection, deleteSelection, settled } = store.getState();
  let finishCopy = (_: string[]) => {};
  let copied: string[] = [];
  host.copyResources = (copies) => {
    copied = copies.map(({ to }) => to);
    return new Promise((resolve) => {
      finishCopy = resolve;
    });
  };
  selectShape(ROW, "a");
  duplicateSelection();
  deleteSelection();
  await vi.advanceTimersByTimeAsync(0);
  expect(shapesOf(store)).toHaveLength(1);
  finishCopy(copied);
  await settled();
  expect(undoSteps(store)).toEqual(["Duplicate Shape", "Delete Shapes"]);
  expect(shapesOf(store).map(({ id }) => id)).toEqual(["a"]);
});

test("a drag previews without touching the document, snaps only the pressed shape, and is one step", () => {
  const { store } = open([box("a", 0), box("b", 203), box("c", 200, { y: 900, isLocked: true })]);
  const state = store.getState();
  const before = state.document;
  state.selectShapes(ROW, new Set(["a", "b", "c"]));
  expect(state.pressShape(ROW, "a")).toEqual({ collapse: true });
  expect(state.beginDrag(ROW, "a")).toBe(true);
  state.updateDrag({ dx: 40, dy: 7 }, THRESHOLD);
  const { gesture, document } = store.getState();
  expect(document).toBe(before);
  expect([...gesture!.preview.keys()]).toEqual(["a", "b"]);
  state.endGesture();
  expect(store.getState().gesture).toBeUndefined();
  expect(undoSteps(store)).toEqual(["Move Shapes"]);
  const [a, b, c] = shapesOf(store);
  expect([a!.x, b!.x - a!.x, c!.x]).toEqual([40, 203, 200]);

  state.beginDrag(ROW, "a");
  state.updateDrag({ dx: 0, dy: 0 }, THRESHOLD);
  state.endGesture();
  expect(state.beginDrag(ROW, "c")).toBe(false);
  expect(undoSteps(store)).toHaveLength(1);
});

test("an Alt-drag leaves copies behind as a step of its own", () => {
  const { store } = open([box("a", 0)]);
  const state = store.getState();
  state.pressShape(ROW, "a");
  state.beginDrag(ROW, "a", true);
  state.updateDrag({ dx: 452, dy: 0 }, THRESHOLD);
  expect(store.getState().gesture?.guides).toHaveLength(1);
  state.endGesture();
  expect(undoSteps(store)).toEqual(["Duplicate Shape", "Edit Shape"]);
  expect(shapesOf(store).map(({ x }) => x)).toEqual([0, 450]);
  expect([...store.getState().selection.shapeIds]).toEqual(["a"]);
});

test("a sweep picks up unlocked shapes, adds to the selection, and gives it back when cancelled", () => {
  const { store } = open([box("a", 0), box("b", 300), box("c", 600, { isLocked: true })]);
  const state = store.getState();
  state.selectShape(ROW, "a");
  state.beginMarquee(ROW, { x: 250, y: 450 }, true);
  state.updateMarquee({ x: 700, y: 500 });
  expect([...store.getState().selection.shapeIds]).toEqual(["a", "b"]);
  state.cancelGesture();
  expect([...store.getState().selection.shapeIds]).toEqual(["a"]);
  expect(store.getState().marquee).toBeUndefined();
});

test("leaving a text commits it into the language in which it was typed", () => {
  const { store } = open([box("t", 0, { type: "text", text: "Hello" }), box("b", 300)]);
  const state = store.getState();
  state.addLocale({ code: "de", label: "German" });
  state.beginTextEdit(ROW, "t");
  state.selectRow(ROW);
  expect(undoSteps(store)).toEqual(["Add Language"]);
  state.beginTextEdit(ROW, "t");
  state.updateTextDraft("Hallo");
  state.setActiveLocale("en");
  expect(undoSteps(store)).toEqual(["Add Language", "Edit Text"]);
  expect(shapesOf(store)[0]!.text).toBe("Hello");
  expect(store.getState().document.localeState?.overrides["de"]?.["t"]?.text).toBe("Hallo");
});

test("crop mode pans the picture with drags and arrows, and ends with the selection or the picture", async () => {
  const { store } = open([box("a", 0, { type: "image", imageFileName: "a.png" }), box("b", 300)]);
  const state = store.getState();
  state.beginImageCrop(ROW, "a");
  state.beginDrag(ROW, "a");
  state.updateDrag({ dx: 10, dy: 0 }, THRESHOLD);
  state.endGesture();
  state.nudge(5, 0);
  vi.advanceTimersByTime(500);
  expect(undoSteps(store)).toEqual(["Edit Shape", "Edit Shape"]);
  expect(shapesOf(store)[0]).toMatchObject({
    x: 0,
    imageCrop: { offsetX: expect.closeTo(0.15) },
  });
  state.selectShape(ROW, "b", true);
  expect(store.getState().croppingShapeId).toBeUndefined();
  // The whole picture is 400 by 200, and its middle stays where the frame showed it.
  state.resetImageCrop(ROW, "a");
  await state.settled();
  expect(shapesOf(store)[0]).toMatchObject({ x: -35, width: 200, height: 100 });

  state.beginImageCrop(ROW, "a");
  state.updateShape(ROW, "a", (shape) => ({ ...shape, imageFileName: undefined }));
  expect(store.getState().croppingShapeId).toBeUndefined();
});

test.each([
  [4, 120, 5, false, "512346"],
  // At the end of the row, the rest of them does nothing.
  [12, 120, 5, false, "512346"],
  [12, 120, 2, true, "134562"],
  [2, 600, 5, false, "123456"],
])(
  "%i clicks, one each %i ms, where screenshot %i had its button",
  (clicks, pause, place, toRight, order) => {
    const { store } = open([], 6);
    const ids = () => store.getState().document.rows[0]!.templates.map(({ id }) => id);
    const before = ids();
    for (let click = 0; click < clicks; click += 1) {
      store.getState().moveTemplate(ROW, ids()[place - 1]!, toRight);
      vi.advanceTimersByTime(pause);
    }
    expect(
      ids()
        .map((id) => before.indexOf(id) + 1)
        .join(""),
    ).toBe(order);
  },
);

test("translations from outside are no step and survive an undo, also of what was still merging", () => {
  const { store } = open([box("t", 0, { type: "text", text: "Hello" })]);
  store.getState().apply("Languages", (document) => ({
    ...document,
    localeState: makeLocaleState(["en", "de"], {}),
  }));
  const state = store.getState();
  state.updateShape(ROW, "t", (shape) => ({ ...shape, opacity: 0.5 }));
  state.updateShape(ROW, "t", (shape) => ({ ...shape, opacity: 0.4 }), true);
  const merge = (value: string) => {
    const localizations = { de: TranslationCatalog.unit(value) };
    const strings = { t: { localizations } };
    const text = JSON.stringify({ sourceLanguage: "en", version: "1.0", strings });
    state.mergeTranslations({ text, version: value });
  };
  merge("Hallo");
  expect(undoSteps(store)).toEqual(["Languages", "Edit Shape"]);
  const german = () => store.getState().document.localeState!.overrides["de"]?.["t"]?.text;
  state.undo();
  expect(german()).toBe("Hallo");
  state.undo();
  expect(german()).toBe("Hallo");
  merge("Servus");
  state.redo();
  expect(german()).toBe("Servus");
});

test("a creative asset gets a row of its size, named after it", () => {
  const { store } = open([]);
  store.getState().addCreativeAssetRow("APP_DESKTOP");
  store.getState().addCreativeAssetRow("CREATIVE_SEARCH_RESULTS");
  const { document, selection } = store.getState();
  expect(document.rows).toHaveLength(2);
  expect(document.rows[1]).toMatchObject({
    id: selection.rowId,
    label: "Search Results",
    templateWidth: 3840,
    templateHeight: 2560,
  });
  expect(document.rows[1]!.templates).toHaveLength(1);
});
