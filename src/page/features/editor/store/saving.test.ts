import { expect, test, vi } from "vitest";
import { box, open, ROW, shapesOf, undoSteps, useFakeTimers } from "#test/editor/openStore.ts";
import { DocumentEditing } from "#domain/canvas/DocumentEditing.ts";
import { ProjectData } from "#domain/document/ProjectData.ts";

useFakeTimers();

test("a change is saved 300 ms later, never inside a burst, and a failed save is told and tried again", async () => {
  const { store, saves, host } = open([box("a", 0)]);
  const { updateShape, flush } = store.getState();
  updateShape(ROW, "a", (shape) => ({ ...shape, opacity: 0.5 }), true);
  await vi.advanceTimersByTimeAsync(500 + 250);
  expect(saves).toHaveLength(0);
  await vi.advanceTimersByTimeAsync(50);
  expect(ProjectData.decode(JSON.parse(saves[0]!))).toMatchObject({
    name: "Shop",
    rows: [{ shapes: [{ opacity: 0.5 }] }],
  });

  const { saveProject } = host;
  host.saveProject = () => Promise.reject(new Error("The disk is full"));
  updateShape(ROW, "a", (shape) => ({ ...shape, opacity: 0.7 }));
  expect(await flush()).toBe(false);
  expect(store.getState().saveError).toBe("Failed to save project: The disk is full");
  host.saveProject = saveProject;
  expect(await flush()).toBe(true);
  expect(store.getState().saveError).toBeUndefined();
  expect(saves).toHaveLength(2);
});

test("flushing saves what was edited while it saved", async () => {
  const { store, saves, host } = open([box("a", 0), box("b", 300)]);
  const { updateShape, selectShape, nudge, flush } = store.getState();
  const { saveProject } = host;
  host.saveProject = async (...save) => {
    await new Promise((resolve) => setTimeout(resolve, 50));
    return await saveProject(...save);
  };
  updateShape(ROW, "a", (shape) => ({ ...shape, x: 10 }));
  const flushed = flush();
  await vi.advanceTimersByTimeAsync(10);
  updateShape(ROW, "a", (shape) => ({ ...shape, x: 20 }));
  selectShape(ROW, "b");
  nudge(5, 0);
  await vi.advanceTimersByTimeAsync(150);
  expect(await flushed).toBe(true);
  expect(ProjectData.decode(JSON.parse(saves.at(-1)!)).rows[0]!.shapes).toMatchObject([
    { x: 20 },
    { x: 305 },
  ]);
});

test("a picture is deleted once neither a step to redo nor the clipboard names it", async () => {
  const { store, host } = open([box("b", 300)]);
  const { apply, undo, redo, selectShape, copySelection, updateShape, flush } = store.getState();
  const edit = (x: number) => updateShape(ROW, "b", (shape) => ({ ...shape, x }));
  const picture = box("a", 0, { type: "image", imageFileName: "a.png" });
  apply("Add Shape", (data) => DocumentEditing.addShape(data, ROW, picture));
  undo();
  await flush();
  redo();
  selectShape(ROW, "a");
  copySelection();
  undo();
  edit(310);
  await flush();
  expect(host.pruneImages).not.toHaveBeenCalled();
  selectShape(ROW, "b");
  copySelection();
  edit(320);
  await flush();
  expect(host.pruneImages).toHaveBeenCalledExactlyOnceWith(["a.png"], []);
});

test("a file that can't be written keeps a project open once", async () => {
  const { store } = open([box("a", 0)]);
  const { flush, flushAfter } = store.getState();
  flushAfter(Promise.resolve(false));
  expect(await flush()).toBe(false);
  expect(await flush()).toBe(true);
});

test("work without a pause is saved in time, typing included, and stays one step", async () => {
  const { store, saves, host } = open([box("a", 0), box("t", 300, { type: "text", text: "Hi" })]);
  const { selectShape, nudge, beginTextEdit, updateTextDraft, updateShape, commitPendingEdits } =
    store.getState();
  const saved = () => ProjectData.decode(JSON.parse(saves.at(-1)!)).rows[0]!.shapes;

  selectShape(ROW, "a");
  for (let time = 0; time < 3100; time += 100) {
    nudge(1, 0);
    await vi.advanceTimersByTimeAsync(100);
  }
  expect(saves).toHaveLength(2);
  expect(saved()[0]!.x).toBeGreaterThan(25);
  commitPendingEdits();
  expect(undoSteps(store)).toHaveLength(1);

  beginTextEdit(ROW, "t");
  for (let length = 1; length <= 21; length += 1) {
    updateTextDraft("n".repeat(length));
    await vi.advanceTimersByTimeAsync(100);
  }
  expect(saved()[1]!.text!.length).toBeGreaterThan(10);
  expect(store.getState().textEdit?.draft).toHaveLength(21);
  expect(undoSteps(store)).toHaveLength(1);

  host.heldPress = () => 1;
  updateShape(ROW, "a", (shape) => ({ ...shape, opacity: 0.5 }), true);
  await vi.advanceTimersByTimeAsync(2000);
  expect(saved()[0]!.opacity).toBe(0.5);
  commitPendingEdits();
  expect(undoSteps(store)).toHaveLength(3);
});

test("a drag goes on while it is saved", async () => {
  const { store, host } = open([box("a", 0)]);
  host.saveProject = vi.fn(() => new Promise<void>((saved) => setTimeout(saved, 500)));
  for (let x = 1; x <= 25; x += 1) {
    store.getState().updateShape(ROW, "a", (shape) => ({ ...shape, x }), true);
    expect(shapesOf(store)[0]!.x).toBe(x);
    await vi.advanceTimersByTimeAsync(100);
  }
  expect(host.saveProject).toHaveBeenCalledOnce();
});

test("a save that failed is tried again by itself", async () => {
  const { store, saves, host } = open([box("a", 0)]);
  const { saveProject } = host;
  host.saveProject = () => Promise.reject(new Error("The disk is full"));
  store.getState().updateShape(ROW, "a", (shape) => ({ ...shape, opacity: 0.7 }));
  await vi.advanceTimersByTimeAsync(300);
  expect(store.getState().saveError).toContain("The disk is full");
  host.saveProject = saveProject;
  await vi.advanceTimersByTimeAsync(5000);
  expect(store.getState().saveError).toBeUndefined();
  expect(saves).toHaveLength(1);
});

/** Stands in for a photo that the browser has decoded: the beginning of a PNG file. */
const PHOTO = new Blob([
  new Uint8Array([0x89, 0x50, 0x4e, 0x47, 0x0d, 0x0a, 0x1a, 0x0a, 0, 0, 0, 13, 73, 72, 68, 82]),
  new Uint8Array([0, 0, 1, 0, 0, 0, 2, 0]),
]);

test("a picture on its way to the disk holds up no save, which has the old one until then", async () => {
  const shapes = [box("a", 0, { type: "image", imageFileName: "old.png" }), box("b", 300)];
  const { store, saves, host } = open(shapes);
  const { setShapeImage, selectShape, duplicateSelection, flush } = store.getState();
  const saved = () =>
    ProjectData.decode(JSON.parse(saves.at(-1)!)).rows[0]!.shapes.map(
      (shape) => shape.imageFileName,
    );
  host.readPicture = async (file) => ({ file, size: { width: 256, height: 512 } });
  host.writeResource = () => new Promise((written) => setTimeout(written, 5000));
  await setShapeImage(ROW, "a", PHOTO);
  selectShape(ROW, "a");
  duplicateSelection();
  await vi.advanceTimersByTimeAsync(1000);
  expect(saved()).toEqual(["old.png", undefined, "old.png"]);
  await vi.advanceTimersByTimeAsync(5000);
  expect(await flush()).toBe(true);
  expect(saved()).toEqual(shapesOf(store).map((shape) => shape.imageFileName));
  expect(new Set(saved()).size).toBe(3);
});

test("a picture is saved while an earlier one, for another shape, is still being read", async () => {
  const shapes = [box("a", 0, { type: "image" }), box("b", 300, { type: "image" })];
  const { store, saves, host } = open(shapes);
  const { setShapeImage } = store.getState();
  host.readPicture = async (file) => {
    if (file !== PHOTO) await new Promise(() => {});
    return { file, size: { width: 256, height: 512 } };
  };
  void setShapeImage(ROW, "a", new Blob());
  void setShapeImage(ROW, "b", PHOTO);
  await vi.waitFor(() => expect(saves.at(-1)).toContain(shapesOf(store)[1]!.imageFileName));
});

test("a full disk costs no picture while the window is open, and closing tells", async () => {
  const { store, saves, host } = open([box("a", 0, { type: "image" })]);
  host.readPicture = async (file) => ({ file, size: { width: 256, height: 512 } });
  host.writeResource = () => Promise.reject(new Error("The disk is full"));
  await store.getState().setShapeImage(ROW, "a", PHOTO);
  expect(await store.getState().flush()).toBe(false);
  expect(store.getState().saveError).toBe("Failed to save project: The disk is full");
  const { imageFileName } = shapesOf(store)[0]!;
  expect(saves.join()).not.toContain(imageFileName);
  store.getState().undo();
  expect(await store.getState().flush()).toBe(true);
  store.getState().redo();
  const written: string[] = [];
  host.writeResource = async (name) => void written.push(name);
  await vi.advanceTimersByTimeAsync(6000);
  expect(written).toEqual([imageFileName]);
  expect(saves.at(-1)).toContain(imageFileName);
  expect(store.getState().saveError).toBeUndefined();
});

test("a save that waits for the one before writes what there is when its turn comes", async () => {
  const { store, saves, host } = open([box("a", 0)]);
  const { updateShape } = store.getState();
  const { saveProject } = host;
  host.saveProject = async (...save) => {
    await new Promise((resolve) => setTimeout(resolve, 1000));
    await saveProject(...save);
  };
  for (const x of [1, 2]) {
    updateShape(ROW, "a", (shape) => ({ ...shape, x }));
    await vi.advanceTimersByTimeAsync(400);
  }
  updateShape(ROW, "a", (shape) => ({ ...shape, x: 3 }));
  await vi.advanceTimersByTimeAsync(2000);
  const saved = saves.map((text) => ProjectData.decode(JSON.parse(text)).rows[0]!.shapes[0]!.x);
  expect(saved.slice(0, 2)).toEqual([1, 3]);
});
