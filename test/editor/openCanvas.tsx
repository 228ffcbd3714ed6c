import { render } from "vitest-browser-react";
import { page } from "vitest/browser";
import type { ProjectData } from "#domain/document/ProjectData.ts";
import type { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import "#page/ui/base.css";
import { makeDocument, makeRow, makeShape } from "../documents.ts";
import { openEditor, type OpenedEditor, type OpenEditorOptions } from "./openEditor.tsx";

/** A point of the window. */
export type ScreenPoint = readonly [x: number, y: number];

export interface OpenedCanvas extends OpenedEditor {
  /** Where a point of the first row's canvas is in the window. */
  readonly at: (x: number, y: number) => ScreenPoint;
  /** The first row's shapes as stored. */
  readonly shapes: () => readonly CanvasShapeModel[];
  readonly shape: (id: string) => CanvasShapeModel;
  readonly selected: () => readonly string[];
  /** The names of the undo steps, the oldest first. */
  readonly steps: () => readonly string[];
}

/** A square of 100 by 100. */
export const box = (
  id: string,
  x: number,
  y: number,
  more: Partial<CanvasShapeModel> = {},
): CanvasShapeModel => makeShape({ id, x, y, ...more });

/** A row "row" of three screenshots of 500 by 500, shown at a pixel to a unit. */
export async function openCanvas(
  document: ProjectData | readonly CanvasShapeModel[],
  options: OpenEditorOptions = {},
): Promise<OpenedCanvas> {
  await page.viewport(1600, 620);
  const data =
    "rows" in document
      ? document
      : makeDocument([makeRow({ templateWidth: 500, templateHeight: 500, shapes: document })]);
  const editor = openEditor(data, options);
  const { container } = await render(editor.element);
  const row = () => editor.store.getState().document.rows[0]!;
  return {
    ...editor,
    at: (x, y) => {
      const { left, top } = container.querySelector("canvas")!.getBoundingClientRect();
      return [left + x, top + y];
    },
    shapes: () => row().shapes,
    shape: (id) => row().shapes.find((shape) => shape.id === id)!,
    selected: () => [...editor.store.getState().selection.shapeIds],
    steps: () => editor.store.getState().history.undo.map(({ actionName }) => actionName),
  };
}
