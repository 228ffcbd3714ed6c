/*
 * Opens a canvas over one text shape and starts editing it through the store rather than by a
 * double click. It returns only once the field has the focus, so that keys or a paste sent next
 * reach the text. The returned text() looks the shape up anew at each call.
 */
import { expect } from "vitest";
import { page } from "vitest/browser";
import type { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import { makeDocument, makeLocaleState, makeRow } from "../documents.ts";
import { box, type OpenedCanvas, openCanvas } from "./openCanvas.tsx";

/** Where the text on the canvas is typed. */
export const field = page.getByRole("textbox", { name: "Text", exact: true });

/** A canvas on which the text is being edited, all of it selected. */
export async function openText(
  text: string,
  more: Partial<CanvasShapeModel> = {},
  localeCode = "en",
): Promise<OpenedCanvas & { readonly text: () => CanvasShapeModel }> {
  const shape = box("text", 50, 200, {
    type: "text",
    text,
    width: 400,
    height: 200,
    fontSize: 40,
    fontWeight: 400,
    ...more,
  });
  const row = makeRow({ templateWidth: 500, templateHeight: 500, shapes: [shape] });
  const canvas = await openCanvas(makeDocument([row], makeLocaleState([localeCode])));
  canvas.store.getState().beginTextEdit("row", "text");
  await expect.element(field).toHaveFocus();
  return { ...canvas, text: () => canvas.shape("text") };
}

/**
 * A made-up paste event inserts nothing by itself, so the text changes only by what the page's
 * handlers do. It bubbles for handlers further up, and is cancelable so that preventDefault takes
 * effect.
 */
export const paste = (clipboardData: DataTransfer) =>
  field
    .element()
    .dispatchEvent(new ClipboardEvent("paste", { clipboardData, bubbles: true, cancelable: true }));
