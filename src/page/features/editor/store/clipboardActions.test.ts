import { expect, test, vi } from "vitest";
import { box, ROW, undoSteps } from "#test/editor/openStore.ts";
import { inTurn, openRows, testActions } from "#test/editor/testActions.ts";
import type { EditorState } from "./EditorStore.ts";

testActions([
  [
    "Duplicate Shape",
    "a",
    (s) => s.duplicateSelection(),
    {
      order: ["a", "b", "title", "phone", "new"],
      selected: ["new"],
      shapes: { new: { x: 150, y: 550 } },
    },
  ],
  [
    "Duplicate to Screenshots",
    "a",
    (s) => s.duplicateToTemplates(ROW, new Set(["phone"]), "right"),
    {
      order: ["a", "b", "title", "phone", "new"],
      shapes: {
        new: { x: 2100, y: 500, screenshotFileName: expect.not.stringMatching("^p.png$") },
      },
    },
  ],
  [
    "Paste Shape",
    "a",
    inTurn(
      (s) => s.copySelection(),
      (s) => s.paste(),
    ),
    {
      order: ["a", "b", "title", "phone", "new"],
      selected: ["new"],
      shapes: { new: { x: 120, y: 520 } },
    },
  ],
  // The middle of both lands under the pointer.
  [
    "Paste Shapes",
    "a title",
    inTurn(
      (s) => s.copySelection(),
      (s) => s.hoverCanvas(ROW, () => ({ x: 2000, y: 1000 })),
      (s) => s.paste(),
    ),
    {
      order: ["a", "b", "title", "phone", "new", "new"],
      selected: ["new", "new"],
      shapes: { new: { text: "Hello", x: 2200, y: 950 } },
    },
  ],
  [
    "Edit Shapes",
    "a",
    inTurn(
      (s) => s.copyTextStyle(box("other", 0, { type: "text", text: "Other", fontSize: 90 })),
      (s) => s.pasteTextStyle(ROW, new Set(["title"])),
    ),
    { shapes: { title: { fontSize: 90, text: "Hello" } } },
  ],
]);

const COPYING: Readonly<Record<string, (state: EditorState) => unknown>> = {
  "a duplicate": (s) => s.duplicateSelection(),
  "a copy in the next screenshot": (s) => s.duplicateToTemplates(ROW, new Set(["title"]), "right"),
  "what is pasted": inTurn(
    (s) => s.copySelection(),
    (s) => s.paste(),
  ),
};
test.each(Object.entries(COPYING))("%s says what was being typed", async (_way, copy) => {
  const { store } = openRows();
  const state = store.getState();
  state.beginTextEdit(ROW, "title");
  state.updateTextDraft("Just typed");
  await copy(state);
  await state.settled();
  const { shapes } = store.getState().document.rows.find(({ id }) => id === ROW)!;
  const texts = shapes.flatMap(({ type, text }) => (type === "text" ? [text] : []));
  expect(texts.length).toBeGreaterThan(1);
  expect(new Set(texts)).toEqual(new Set(["Just typed"]));
});

test("a copy whose picture can't be copied shows that of its source", async () => {
  const { store, host } = openRows();
  const { selectShape, duplicateSelection, settled } = store.getState();
  host.copyResources = () => Promise.reject(new Error("The disk is full"));
  selectShape(ROW, "phone");
  duplicateSelection();
  await settled();
  expect(store.getState().selectedShapes()).toMatchObject([
    { x: 1150, screenshotFileName: "p.png" },
  ]);
});

test("copied shapes come back in every language once the originals are gone", async () => {
  const { store } = openRows();
  const state = store.getState();
  state.selectShape(ROW, "title");
  state.copySelection();
  state.deleteSelection();
  state.selectRow("end");
  state.paste();
  await state.settled();
  const { document, selection } = store.getState();
  const [copy] = selection.shapeIds;
  expect(document.rows[2]?.shapes).toMatchObject([{ id: copy, text: "Hello" }]);
  expect(document.localeState?.overrides["de"]).toEqual({ [copy!]: { text: "Hallo" } });
  expect(undoSteps(store)).toEqual(["Delete Shapes", "Paste Shape"]);
});

test("texts bring their fonts into another project, in every language", async () => {
  const { store, host } = openRows();
  const { selectRow, selectShape, updateShape, setActiveLocale, copySelection, paste, settled } =
    store.getState();
  updateShape(ROW, "title", (shape) => ({ ...shape, fontName: "Inter" }));
  setActiveLocale("de");
  updateShape(ROW, "title", (shape) => ({ ...shape, fontName: "Lora" }));
  selectShape(ROW, "title");
  copySelection();
  Object.assign(host, { projectId: "other" });
  const asked: unknown[] = [];
  host.copyFonts = async (...values) => void asked.push(values);
  selectRow("end");
  paste();
  await settled();
  expect(asked).toEqual([["project", ["Inter", "Lora"]]]);
  expect(store.getState().editError).toBeUndefined();

  host.copyFonts = () => Promise.reject(new Error("The disk is full"));
  paste();
  await settled();
  expect(store.getState().editError).toContain("couldn't be copied");
});

test("a text style brings its font into another project", async () => {
  const { store, host } = openRows();
  const { copyTextStyle, pasteTextStyle, settled } = store.getState();
  const asked: unknown[] = [];
  host.copyFonts = async (...values) => void asked.push(values);
  copyTextStyle(box("other", 0, { type: "text", fontName: "Inter" }));
  pasteTextStyle(ROW, new Set(["title"]));
  expect(asked).toEqual([]);
  Object.assign(host, { projectId: "other" });
  pasteTextStyle(ROW, new Set(["title"]));
  await settled();
  expect(asked).toEqual([["project", ["Inter"]]]);
});

test("a picture comes along into another project, and is saved once it is there", async () => {
  const from = openRows();
  from.store.getState().selectShape(ROW, "phone");
  from.store.getState().copySelection();

  const { store, host, saves } = openRows();
  const { selectRow, paste, undo, flush, settled } = store.getState();
  const start = store.getState().document;
  Object.assign(host, { projectId: "other" });
  host.clipboard.copied = from.host.clipboard.copied;
  const written: string[] = [];
  host.copyResources = async (copies, sourceProjectId) => {
    await new Promise((resolve) => setTimeout(resolve, 2000));
    written.push(...copies.map(({ from: name }) => `${sourceProjectId}/${name}`));
    return copies.map(({ to }) => to);
  };
  selectRow("end");
  paste();
  await vi.advanceTimersByTimeAsync(1000);
  expect(saves).toHaveLength(1);
  expect(saves[0]).not.toContain(store.getState().document.rows[2]!.shapes[0]!.screenshotFileName);
  await vi.advanceTimersByTimeAsync(1000);
  await flush();
  expect(written).toEqual(["project/p.png"]);
  expect(saves.at(-1)).toContain(store.getState().document.rows[2]!.shapes[0]!.screenshotFileName);
  const [phone] = store.getState().document.rows[2]!.shapes;
  expect(phone?.screenshotFileName).toBe(`${phone?.id}.png`);
  undo();
  expect(store.getState().document).toEqual(start);

  host.copyResources = async () => [];
  paste();
  await settled();
  await vi.advanceTimersByTimeAsync(0);
  expect(store.getState().document.rows[2]!.shapes[0]?.screenshotFileName).toBeUndefined();
  expect(store.getState().editError).toContain("couldn't be copied");
});
