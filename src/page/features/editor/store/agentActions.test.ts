import { expect, test, vi } from "vitest";
import { DocumentEditing } from "#domain/canvas/DocumentEditing.ts";
import type { ProjectData } from "#domain/document/ProjectData.ts";
import type { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import { box, open, ROW, shapesOf, undoSteps, useFakeTimers } from "#test/editor/openStore.ts";

useFakeTimers();

test("an agent's edit is one step; one that fails changes nothing and lets the next edits run", async () => {
  const { store } = open([box("a", 0)]);
  const state = store.getState();
  const failing = state.applyAgentEdit("Agent", () => {
    throw new Error("No such shape");
  });
  const working = state.applyAgentEdit("Agent", (document) => ({
    data: { ...document, palette: [{ red: 1, green: 0, blue: 0, opacity: 1 }] },
    result: 7,
    writeFiles: async () => {},
  }));
  await expect(failing).rejects.toThrow("No such shape");
  await expect(working).resolves.toBe(7);
  expect(undoSteps(store)).toEqual(["Agent"]);
});

/** The texts of the first row's shapes. */
const textsOf = ({ rows }: ProjectData) => rows[0]!.shapes.map(({ text }) => text);

/** A user who types into a text while an agent, whose files take their time, changes a shape. */
function editTogether(changedId: string, change: Partial<CanvasShapeModel> = { opacity: 0.5 }) {
  const { store, host } = open([box("text", 0, { type: "text", text: "One" }), box("b", 300)]);
  host.idleHands = () => new Promise((paused) => setTimeout(paused, 1000));
  const state = store.getState();
  state.beginTextEdit(ROW, "text");
  state.updateTextDraft("One two");
  let finish = () => {};
  const written = new Promise<void>((resolve) => {
    finish = resolve;
  });
  const landed = state.applyAgentEdit("Agent", (document) => ({
    data: DocumentEditing.updateShape(document, ROW, changedId, (shape) => ({
      ...shape,
      ...change,
    })),
    result: textsOf(document),
    writeFiles: () => written,
  }));
  const draft = () => store.getState().textEdit?.draft;
  const texts = () => textsOf(store.getState().document);
  return { store, state, draft, texts, finish, landed };
}

test.each(["b", "text"])("the user types on while an agent fades %s", async (changedId) => {
  const { store, state, draft, texts, finish, landed } = editTogether(changedId);
  await Promise.resolve();
  state.updateTextDraft("One two three");
  finish();
  expect(await landed).toEqual(["One two", undefined]);
  expect(shapesOf(store).find(({ id }) => id === changedId)!.opacity).toBe(0.5);
  expect(draft()).toBe("One two three");
  state.commitTextEdit();
  expect(texts()[0]).toBe("One two three");
  expect(undoSteps(store)).toEqual(["Edit Text", "Edit Text", "Agent"]);
});

test("a text that the user finishes while an agent's files are written stays", async () => {
  const { store, state, draft, texts, finish, landed } = editTogether("b");
  await Promise.resolve();
  state.updateTextDraft("One two three");
  state.commitTextEdit();
  finish();
  expect(await landed).toEqual(["One two three", undefined]);
  expect(draft()).toBeUndefined();
  expect(texts()[0]).toBe("One two three");
  expect(shapesOf(store)[1]!.opacity).toBe(0.5);
});

test("an agent's words for the open text wait until its user pauses, and then show in it", async () => {
  const { store, state, draft, texts, finish, landed } = editTogether("text", { text: "Eins" });
  finish();
  await vi.advanceTimersByTimeAsync(500);
  expect(draft()).toBe("One two");
  state.updateTextDraft("One two three");
  await vi.advanceTimersByTimeAsync(500);
  await landed;
  expect([draft(), texts()[0]]).toEqual(["Eins", "Eins"]);
  state.commitTextEdit();
  state.undo();
  expect(texts()[0]).toBe("One two three");
  expect(undoSteps(store)).toEqual(["Edit Text", "Edit Text"]);
});

test("an agent's words for a text of the translation table wait until its user pauses", async () => {
  const { store, host } = open([box("text", 0, { type: "text", text: "One" })]);
  host.isInField = () => true;
  host.idleHands = () => new Promise((paused) => setTimeout(paused, 1000));
  const { applyAgentEdit, updateBaseText } = store.getState();
  const seen = applyAgentEdit("Agent", (document) => ({
    data: DocumentEditing.updateShape(document, ROW, "text", (shape) => ({
      ...shape,
      text: "Eins",
    })),
    result: textsOf(document),
    writeFiles: async () => {},
  }));
  updateBaseText(ROW, "text", "One two");
  await vi.advanceTimersByTimeAsync(1000);
  expect(await seen).toEqual(["One two"]);
  store.getState().undo();
  expect(textsOf(store.getState().document)).toEqual(["One two"]);
});

test("a slider that is dragged on after an agent's edit is one more step", async () => {
  const { store } = open([box("a", 0), box("b", 300)]);
  const state = store.getState();
  const fade = (opacity: number) =>
    state.updateShape(ROW, "a", (shape) => ({ ...shape, opacity }), true);
  fade(0.9);
  await state.applyAgentEdit("Agent", (document) => ({
    data: DocumentEditing.deleteShapes(document, ROW, new Set(["b"])),
    result: undefined,
    writeFiles: async () => {},
  }));
  fade(0.5);
  state.commitPendingEdits();
  expect(shapesOf(store)).toMatchObject([{ id: "a", opacity: 0.5 }]);
  expect(undoSteps(store)).toEqual(["Edit Shape", "Agent", "Edit Shape"]);
});

test("an agent's edit after an undo is a step like any other", async () => {
  const { store } = open([box("a", 0), box("b", 300)]);
  const state = store.getState();
  state.updateShape(ROW, "a", (shape) => ({ ...shape, opacity: 0.5 }));
  state.undo();
  await state.applyAgentEdit("Agent", (document) => ({
    data: DocumentEditing.deleteShapes(document, ROW, new Set(["b"])),
    result: undefined,
    writeFiles: async () => {},
  }));
  state.redo();
  expect(shapesOf(store)).toMatchObject([{ id: "a", opacity: 1 }]);
  expect(undoSteps(store)).toEqual(["Agent"]);
});
