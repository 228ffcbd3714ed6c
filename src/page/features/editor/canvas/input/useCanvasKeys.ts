import type { KeyboardEvent } from "react";
import { ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";
import type { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import type { EditorStore } from "#page/features/editor/store/EditorStore.ts";
import { pressedCommand } from "#page/lib/commandKeys.ts";

interface CanvasKeysOptions {
  readonly store: EditorStore;
  /** The row as the viewed language shows it. */
  readonly row: ScreenshotRow;
  readonly selected: readonly CanvasShapeModel[];
  /** What a double-click on the shape does. */
  readonly onOpen: (shape: CanvasShapeModel) => void;
}

/**
 * The keys of a row's canvas while it has the focus. Enter goes into the row, then into a shape;
 * Tab goes from shape to shape, and past the last one it leaves.
 */
export function useCanvasKeys(options: CanvasKeysOptions): (event: KeyboardEvent) => void {
  const { store, row, selected, onOpen } = options;
  const { selectRow, selectShape, focusOnSelection } = store.getState();

  const shapesInOrder = () => ScreenshotRow.fromFirstToLast(row, ScreenshotRow.activeShapes(row));
  const select = (shape: CanvasShapeModel) => {
    selectShape(row.id, shape.id);
    focusOnSelection();
  };

  function enter(): void {
    const [shape] = selected;
    const [first] = shapesInOrder();
    if (selected.length > 1) return;
    if (shape) onOpen(shape);
    else if (first) select(first);
    else selectRow(row.id);
  }

  return (event) => {
    if (event.target !== event.currentTarget) return;
    const command = pressedCommand(event, ["openShape", "nextShape", "previousShape"]);
    if (command === "openShape") {
      if (store.getState().croppingShapeId !== undefined) return;
      enter();
    } else if (command && selected.length > 0) {
      const shapes = shapesInOrder();
      const from = shapes.findIndex(({ id }) => id === selected[0]?.id);
      const next = shapes[from + (command === "nextShape" ? 1 : -1)];
      if (!next) return;
      select(next);
    } else if (event.key !== " ") return;
    // At a blank the browser would scroll, and what is dragged would be thrown out of the picture.
    event.preventDefault();
  };
}
