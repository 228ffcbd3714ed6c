/** What the user does while files are being copied, written or saved. */
import { expect, test, vi } from "vitest";
import type { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import { makeDocument, makeLocaleState, makeRow } from "#test/documents.ts";
import {
  box,
  type Opened,
  openDocument,
  ROW,
  shapesOf,
  undoSteps,
  useFakeTimers,
} from "#test/editor/openStore.ts";

useFakeTimers();

const picture = box("picture", 0, { type: "image", imageFileName: "a.png" });
const star = box("star", 300);
const title = box("title", 600, { type: "text", text: "Hello" });

/** A picture is being duplicated, and its file isn't copied yet. */
function openWhileCopying() {
  const languages = makeLocaleState(["en", "de"]);
  const shapes = [picture, star, title];
  const opened = openDocument(makeDocument([makeRow({ id: ROW, shapes })], languages));
  let finish = () => {};
  const copied = new Promise<void>((resolve) => (finish = resolve));
  opened.host.copyResources = async (copies) => {
    await copied;
    return copies.map(({ to }) => to);
  };
  const state = opened.store.getState();
  state.selectShape(ROW, "picture");
  state.duplicateSelection();
  const land = async () => {
    finish();
    await state.settled();
  };
  return { ...opened, state, land };
}

const names = ({ store }: Pick<Opened, "store">) =>
  shapesOf(store).map(({ id }) => (["picture", "star", "title"].includes(id) ? id : "copy"));
const selected = ({ store }: Pick<Opened, "store">) =>
  names({ store }).filter((_, index) =>
    store.getState().selection.shapeIds.has(shapesOf(store)[index]!.id),
  );
const faded = (shape: CanvasShapeModel) => ({ ...shape, opacity: 0.5 });

test("a key acts on what was selected when it was pressed", async () => {
  const opened = openWhileCopying();
  opened.state.selectShape(ROW, "star");
  opened.state.deleteSelection();
  expect(names(opened)).toEqual(["picture", "title"]);
  await opened.land();
  expect(names(opened)).toEqual(["picture", "title", "copy"]);
  expect(selected(opened)).toEqual([]);
});

test("with nothing selected since, keys act on what is coming, one after the other", async () => {
  const opened = openWhileCopying();
  const { duplicateSelection, nudge, deleteSelection } = opened.state;
  nudge(7, 0);
  duplicateSelection();
  deleteSelection();
  await opened.land();
  expect(names(opened)).toEqual(["picture", "star", "title", "copy"]);
  expect(shapesOf(opened.store)[3]).toMatchObject({ x: 57 });
  expect(undoSteps(opened.store)).toEqual([
    "Duplicate Shape",
    "Move Shape",
    "Duplicate Shape",
    "Delete Shapes",
  ]);
});

test("an arrow that was for what is coming leaves the picture alone that is cropped by then", async () => {
  const opened = openWhileCopying();
  opened.state.nudge(7, 0);
  opened.state.beginImageCrop(ROW, "picture");
  await opened.land();
  expect(shapesOf(opened.store)[0]).toEqual(picture);
  expect(shapesOf(opened.store)[3]).toMatchObject({ x: 57 });
});

test("a press on what is selected already is a choice, too", async () => {
  const opened = openWhileCopying();
  opened.state.pressShape(ROW, "picture");
  opened.state.deleteSelection();
  await opened.land();
  expect(names(opened)).toEqual(["star", "title", "copy"]);
});

test("a text opens at once, and nothing that lands closes it", async () => {
  const opened = openWhileCopying();
  const { beginTextEdit, updateTextDraft, deleteSelection, selectRow } = opened.state;
  deleteSelection();
  beginTextEdit(ROW, "title");
  updateTextDraft("Hello there");
  await opened.land();
  expect(names(opened)).toEqual(["picture", "star", "title"]);
  expect(opened.store.getState().textEdit?.draft).toBe("Hello there");
  selectRow(ROW);
  expect(shapesOf(opened.store)[2]!.text).toBe("Hello there");
});

test("a slider that is dragged meanwhile gives one step, above the one that landed", async () => {
  const opened = openWhileCopying();
  const fade = (opacity: number) =>
    opened.state.updateShape(ROW, "star", (shape) => ({ ...shape, opacity }), true);
  fade(0.9);
  await opened.land();
  fade(0.5);
  opened.state.commitPendingEdits();
  expect(undoSteps(opened.store)).toEqual(["Duplicate Shape", "Edit Shape"]);
  opened.state.undo();
  expect(names(opened)).toEqual(["picture", "star", "title", "copy"]);
  expect(shapesOf(opened.store)[1]!.opacity).toBe(1);
});

test("a command for copies on their way ends nothing that the user has begun since", async () => {
  const opened = openWhileCopying();
  const { deleteSelection, updateShape, takeBackTyping } = opened.state;
  deleteSelection();
  updateShape(ROW, "star", (shape) => ({ ...shape, opacity: 0.9 }), "typing");
  await opened.land();
  expect(names(opened)).toEqual(["picture", "star", "title"]);
  takeBackTyping();
  expect(shapesOf(opened.store)[1]!.opacity).toBe(1);
});

test("what was undone can be redone after keys for copies on their way", async () => {
  const opened = openWhileCopying();
  const { nudge, updateShape, undo, redo } = opened.state;
  nudge(7, 0);
  updateShape(ROW, "star", faded);
  undo();
  await opened.land();
  redo();
  expect(shapesOf(opened.store).map(({ x, opacity }) => [x, opacity])).toEqual([
    [0, 1],
    [300, 0.5],
    [600, 1],
    [57, 1],
  ]);
});

test("what lands late stands in the history where it was asked for", async () => {
  const opened = openWhileCopying();
  const { updateShape, selectShape, deleteSelection, undo, redo } = opened.state;
  updateShape(ROW, "star", faded);
  selectShape(ROW, "title");
  deleteSelection();
  undo();
  await opened.land();
  expect(undoSteps(opened.store)).toEqual(["Duplicate Shape", "Edit Shape"]);
  redo();
  expect(names(opened)).toEqual(["picture", "star", "copy"]);
  undo();
  undo();
  expect(names(opened)).toEqual(["picture", "star", "title", "copy"]);
  expect(shapesOf(opened.store)[1]!.opacity).toBe(1);
  undo();
  expect(names(opened)).toEqual(["picture", "star", "title"]);
});

test("what was taken back can't be redone once a new step is asked for, unless that fails", async () => {
  const shapes = [picture, star];
  const { store } = openDocument(makeDocument([makeRow({ id: ROW, shapes })]));
  const state = store.getState();
  const redoes = () => store.getState().history.redo.length;
  state.updateShape(ROW, "star", faded);
  state.undo();
  const failing = state.addImageShape(ROW, { x: 0, y: 0 }, new Blob(["no picture"]));
  expect(redoes()).toBe(0);
  await failing;
  expect(redoes()).toBe(1);
  state.selectShape(ROW, "picture");
  state.duplicateSelection();
  await state.settled();
  expect(redoes()).toBe(0);
});

test("what is moved or removed before its copy is there is copied as it was", async () => {
  const shapes = [picture];
  const { store } = openDocument(
    makeDocument([makeRow({ id: ROW, shapes, templateCount: 2 }), makeRow({ id: "next" })]),
  );
  const state = store.getState();
  const [first, second] = store.getState().document.rows[0]!.templates.map(({ id }) => id);
  const screenshots = () =>
    store
      .getState()
      .document.rows[0]!.templates.map(({ id }) => [first, second].indexOf(id) + 1 || "copy");
  state.duplicateTemplate(ROW, first!);
  state.moveTemplate(ROW, first!, true);
  state.removeTemplate(ROW, first!);
  await state.settled();
  expect(screenshots()).toEqual(["copy", 2]);
  state.undo();
  expect(screenshots()).toEqual([2, 1, "copy"]);
  state.undo();
  expect(screenshots()).toEqual([1, "copy", 2]);

  state.duplicateRow(ROW);
  state.deleteRow(ROW);
  await state.settled();
  expect(store.getState().document.rows).toMatchObject([
    { id: "next" },
    { label: "Row copy", templates: [{}, {}, {}], shapes: [{ x: 0 }, { x: 1000 }] },
  ]);
});

test("an undo takes back what was asked for last, also what hasn't landed yet", async () => {
  const opened = openWhileCopying();
  opened.state.updateShape(ROW, "star", faded);
  opened.state.undo();
  expect(shapesOf(opened.store)[1]!.opacity).toBe(1);
  opened.state.undo();
  await opened.land();
  expect(names(opened)).toEqual(["picture", "star", "title"]);
  opened.state.redo();
  expect(names(opened)).toEqual(["picture", "star", "title", "copy"]);
});

test("an undo of what hasn't landed yet takes back nothing that is done later", async () => {
  const opened = openWhileCopying();
  opened.state.undo();
  opened.state.updateShape(ROW, "star", faded);
  await opened.land();
  expect(names(opened)).toEqual(["picture", "star", "title"]);
  expect(selected(opened)).toEqual(["picture"]);
  expect(shapesOf(opened.store)[1]!.opacity).toBe(0.5);
  expect(undoSteps(opened.store)).toEqual(["Edit Shape"]);
  opened.state.undo();
  expect(opened.store.getState().history.redo).toHaveLength(1);
});

test("a drag that is given up before its copies are there leaves none", async () => {
  const opened = openWhileCopying();
  opened.state.undo();
  opened.state.beginDrag(ROW, "picture", true);
  opened.state.updateDrag({ dx: 40, dy: 0 }, 0);
  opened.state.cancelGesture();
  await opened.land();
  expect(names(opened)).toEqual(["picture", "star", "title"]);
  expect(undoSteps(opened.store)).toEqual([]);
});

test("a redo brings back what was undone before it landed", async () => {
  const opened = openWhileCopying();
  opened.state.undo();
  opened.state.redo();
  await opened.land();
  expect(names(opened)).toEqual(["picture", "star", "title", "copy"]);
});

test("what an agent does ends what could be redone, also what hasn't landed yet", async () => {
  const { store } = openDocument(makeDocument([makeRow({ id: ROW, shapes: [picture] })]));
  const state = store.getState();
  void state.applyAgentEdit("Agent", (document) => ({
    data: { ...document, name: "Agent's" },
    result: undefined,
    writeFiles: async () => {},
  }));
  state.selectShape(ROW, "picture");
  state.duplicateSelection();
  state.undo();
  await state.settled();
  state.redo();
  expect(undoSteps(store)).toEqual(["Agent"]);
});

test("a slow save holds up nothing", async () => {
  const opened = openDocument(makeDocument([makeRow({ id: ROW, shapes: [picture, star] })]));
  const state = opened.store.getState();
  opened.host.saveProject = () => new Promise((saved) => setTimeout(saved, 5000, null));
  state.updateShape(ROW, "star", faded);
  await vi.advanceTimersByTimeAsync(1000);
  state.selectShape(ROW, "picture");
  state.duplicateSelection();
  await vi.advanceTimersByTimeAsync(0);
  expect(names(opened)).toEqual(["picture", "star", "copy"]);
  expect(opened.host.pruneImages).not.toHaveBeenCalled();
});

test("an undo in the middle of a drag takes back the drag alone, and a redo does nothing", () => {
  const { store } = openDocument(makeDocument([makeRow({ id: ROW, shapes: [star] })]));
  const state = store.getState();
  state.updateShape(ROW, "star", faded);
  const { document, history } = store.getState();
  state.beginDrag(ROW, "star");
  state.updateDrag({ dx: 40, dy: 0 }, 0);
  state.redo();
  expect(store.getState().gesture).toBeDefined();
  state.undo();
  state.updateDrag({ dx: 80, dy: 0 }, 0);
  state.endGesture();
  expect(store.getState()).toMatchObject({ document, history, gesture: undefined });
});

test("a slider's drag that was undone changes nothing more; the next one does", () => {
  const { store, host } = openDocument(makeDocument([makeRow({ id: ROW, shapes: [star] })]));
  const state = store.getState();
  const fade = (opacity: number) =>
    state.updateShape(ROW, "star", (shape) => ({ ...shape, opacity }), true);
  host.heldPress = () => 1;
  fade(0.9);
  fade(0.8);
  state.undo();
  fade(0.7);
  expect(shapesOf(store)[0]!.opacity).toBe(1);
  expect(undoSteps(store)).toEqual([]);
  host.heldPress = () => 2;
  fade(0.6);
  expect(shapesOf(store)[0]!.opacity).toBe(0.6);
});

test.each(["drag", "sweep"])("an agent's undo waits for the end of the user's %s", async (way) => {
  const { store } = openDocument(makeDocument([makeRow({ id: ROW, shapes: [star] })]));
  const state = store.getState();
  const undone = () => store.getState().history.redo;
  state.updateShape(ROW, "star", faded);
  if (way === "drag") state.beginDrag(ROW, "star");
  else state.beginMarquee(ROW, { x: 0, y: 0 });
  state.updateDrag({ dx: 40, dy: 0 }, 0);
  const travelled = state.travel("undo");
  await vi.advanceTimersByTimeAsync(1000);
  expect(undone()).toEqual([]);
  state.endGesture();
  state.endMarquee();
  await travelled;
  expect(undone()).toHaveLength(1);
});

test("undo and redo leave the viewed language and collapsed rows as they are", () => {
  const rows = [makeRow({ id: ROW, shapes: [star] }), makeRow({ id: "other" })];
  const { store } = openDocument(makeDocument(rows, makeLocaleState(["en", "de"])));
  const state = store.getState();
  const view = () => {
    const { rows, localeState } = store.getState().document;
    return [localeState?.activeLocaleCode, rows[1]!.isCollapsed];
  };
  state.updateShape(ROW, "star", faded);
  state.setActiveLocale("de");
  state.toggleRowCollapsed("other");
  state.undo();
  expect(view()).toEqual(["de", true]);
  state.redo();
  expect(view()).toEqual(["de", true]);

  state.removeLocale("de");
  expect(view()).toEqual(["en", true]);
  state.undo();
  expect(view()).toEqual(["de", true]);
  state.redo();
  expect(view()).toEqual(["en", true]);
});
