import { expect, test } from "vitest";
import { DocumentEditing } from "#domain/canvas/DocumentEditing.ts";
import type { ProjectData } from "#domain/document/ProjectData.ts";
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

/** Of the first row's shapes. */
const textsOf = ({ rows }: ProjectData) => rows[0]!.shapes.map(({ text }) => text);

/** A user who types into a text while an agent, whose files take their time, changes a shape. */
function editTogether(changedId: string) {
  const { store } = open([box("text", 0, { type: "text", text: "One" }), box("b", 300)]);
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
      opacity: 0.5,
    })),
    result: textsOf(document),
    writeFiles: () => written,
  }));
  const texts = () => textsOf(store.getState().document);
  return { store, state, texts, finish, landed };
}

test("the user types on while an agent edits something else", async () => {
  const { store, state, texts, finish, landed } = editTogether("b");
  await Promise.resolve();
  state.updateTextDraft("One two three");
  finish();
  expect(await landed).toEqual(["One two", undefined]);
  expect(shapesOf(store)[1]!.opacity).toBe(0.5);
  expect(store.getState().textEdit?.draft).toBe("One two three");
  state.commitTextEdit();
  expect(texts()[0]).toBe("One two three");
  expect(undoSteps(store)).toEqual(["Edit Text", "Agent", "Edit Text"]);
});

test("a text that the user finishes while an agent's files are written stays", async () => {
  const { store, state, texts, finish, landed } = editTogether("b");
  await Promise.resolve();
  state.updateTextDraft("One two three");
  state.commitTextEdit();
  finish();
  expect(await landed).toEqual(["One two three", undefined]);
  expect(store.getState().textEdit).toBeUndefined();
  expect(texts()[0]).toBe("One two three");
  expect(shapesOf(store)[1]!.opacity).toBe(0.5);
});

test("an agent's edit of the very text ends the user's, which is kept", async () => {
  const { store, texts, finish, landed } = editTogether("text");
  finish();
  await landed;
  expect(store.getState().textEdit).toBeUndefined();
  expect(texts()[0]).toBe("One two");
  expect(shapesOf(store)[0]!.opacity).toBe(0.5);
});
