/*
 * Checks in a real browser what the status element says after changes to the editor's store. Each
 * test opens a canvas with the status as its panel, calls store actions directly and waits for the
 * expected text. The steps build on each other, so their order matters.
 */
import { expect, test } from "vitest";
import { page } from "vitest/browser";
import type { ProjectData } from "#domain/document/ProjectData.ts";
import { useEditor } from "#page/features/editor/EditorContext.ts";
import { makeDocument, makeLocaleState, makeRow } from "#test/documents.ts";
import { box, openCanvas } from "#test/editor/openCanvas.tsx";
import { SelectionStatus } from "./SelectionStatus.tsx";

const status = page.getByRole("status");
/**
 * Takes the store from the editor's context, so it has to be rendered inside the opened canvas.
 */
const Status = () => <SelectionStatus store={useEditor().store} />;
const openStatus = (document: ProjectData) => openCanvas(document, { panel: <Status /> });

test("a row, a screenshot and a capture are told where they are now", async () => {
  const device = box("device", 50, 50, { type: "device" });
  const rows = ["A", "B", "C"].map((label) => makeRow({ id: label, label, shapes: [device] }));
  const { store } = await openStatus(makeDocument(rows));
  const { moveRow, moveTemplate, selectShape, updateShape } = store.getState();
  // A, B, C becomes B, A, C, which puts A second.
  moveRow("A", false);
  await expect.element(status).toHaveTextContent("Moved: A, 2 of 3");
  // B, A, C becomes B, C, A. Both moves swap two neighbours, yet the one that was moved must be
  // named.
  moveRow("C", true);
  await expect.element(status).toHaveTextContent("Moved: C, 2 of 3");
  moveTemplate("A", rows[0]!.templates[0]!.id, true);
  await expect.element(status).toHaveTextContent("Moved: Screenshot 2 of 3");
  selectShape("B", "device");
  // The shape stays in place and only gains a file name, so an added image is told rather than a
  // move.
  updateShape("B", "device", (shape) => ({ ...shape, screenshotFileName: "capture.png" }));
  await expect.element(status).toHaveTextContent("Added: Image. Device, Screenshot 1 of 3");
});

test("a shape is told to have moved, but not where another language has it", async () => {
  const rows = [makeRow({ shapes: [box("text", 50, 50, { type: "text", text: "Hello" })] })];
  const { store } = await openStatus(makeDocument(rows, makeLocaleState(["en", "de"])));
  const { selectShape, setActiveLocale, updateTranslationText, nudge, updateShape } =
    store.getState();
  setActiveLocale("de");
  selectShape("row", "text");
  updateTranslationText("text", "de", "Hallo");
  // The shape starts at X 50, so ten to the right makes 60 in German alone.
  nudge(10, 0);
  await expect.element(status).toHaveTextContent("Moved: X 60, Y 50. Text, Hallo");
  setActiveLocale("en");
  // The anchor at the start proves that no "Moved" precedes the description after the change of
  // language.
  await expect.element(status).toHaveTextContent(/^Text, Hello/);
  // A shift of 1e-9 is too small to be told as a move, while the new text still has to be
  // announced.
  updateShape("row", "text", (shape) => ({ ...shape, x: shape.x + 1e-9, text: "Bye" }));
  await expect.element(status).toHaveTextContent(/^Text, Bye/);
});
