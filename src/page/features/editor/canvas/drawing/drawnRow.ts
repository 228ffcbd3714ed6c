import type { ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";
import type { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";

/**
 * The row with the shapes that a gesture moves, and without the letters that are being typed over.
 * Every other shape stays the same record, and so does the row where nothing is replaced.
 */
export function drawnRow(
  row: ScreenshotRow,
  preview: ReadonlyMap<string, CanvasShapeModel> | undefined,
  editingId: string | undefined,
): ScreenshotRow {
  if (!preview?.size && editingId === undefined) return row;
  const shapes = row.shapes.map((shape) =>
    shape.id === editingId ? underTextEdit(shape) : (preview?.get(shape.id) ?? shape),
  );
  return { ...row, shapes };
}

/** Upright and with its plate only: the text editor over it shows the letters. */
function underTextEdit(shape: CanvasShapeModel): CanvasShapeModel {
  return { ...shape, text: "", richText: undefined, rotation: 0 };
}
