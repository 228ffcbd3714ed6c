import { expect, test } from "vitest";
import { page } from "vitest/browser";
import { useEditor } from "#page/features/editor/EditorContext.ts";
import { makeDocument, makeLocaleState, makeRow } from "#test/documents.ts";
import { box, openCanvas } from "#test/editor/openCanvas.tsx";
import { SelectionStatus } from "./SelectionStatus.tsx";

test("a shape is told to have moved, but not where another language has it", async () => {
  const rows = [makeRow({ shapes: [box("text", 50, 50, { type: "text", text: "Hello" })] })];
  const Status = () => <SelectionStatus store={useEditor().store} />;
  const { store } = await openCanvas(makeDocument(rows, makeLocaleState(["en", "de"])), {
    panel: <Status />,
  });
  const { selectShape, setActiveLocale, updateTranslationText, nudge, updateShape } =
    store.getState();
  const status = page.getByRole("status");
  setActiveLocale("de");
  selectShape("row", "text");
  updateTranslationText("text", "de", "Hallo");
  nudge(10, 0);
  await expect.element(status).toHaveTextContent("Moved: X 60, Y 50. Text, Hallo");
  setActiveLocale("en");
  await expect.element(status).toHaveTextContent(/^Text, Hello/);
  updateShape("row", "text", (shape) => ({ ...shape, x: shape.x + 1e-9, text: "Bye" }));
  await expect.element(status).toHaveTextContent(/^Text, Bye/);
});
