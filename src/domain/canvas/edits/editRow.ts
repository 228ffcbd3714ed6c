import type { LocaleState } from "#domain/document/LocaleState.ts";
import type { ProjectData } from "#domain/document/ProjectData.ts";
import { ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";
import type { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";

/** The rows with the one of the same id replaced. */
export function replaceRow(
  rows: readonly ScreenshotRow[],
  row: ScreenshotRow,
): readonly ScreenshotRow[] {
  return rows.map((other) => (other.id === row.id ? row : other));
}

export function withRow(data: ProjectData, row: ScreenshotRow): ProjectData {
  return { ...data, rows: replaceRow(data.rows, row) };
}

/** The document with the languages as an edit left them; one that never stored any stays so. */
export function withLocaleState(
  data: ProjectData,
  before: LocaleState,
  after: LocaleState,
): ProjectData {
  return after === before ? data : { ...data, localeState: after };
}

/** The row with the shape of the same id replaced, at its place in the stack. */
export function withShape(row: ScreenshotRow, shape: CanvasShapeModel): ScreenshotRow {
  return { ...row, shapes: row.shapes.map((other) => (other.id === shape.id ? shape : other)) };
}

/** The row's shapes, those that belong to the screenshot at `index` or a later one moved. */
export function shiftedFrom(
  row: ScreenshotRow,
  index: number,
  dx: number,
): readonly CanvasShapeModel[] {
  return row.shapes.map((shape) =>
    ScreenshotRow.owningTemplateIndex(row, shape) >= index ? { ...shape, x: shape.x + dx } : shape,
  );
}
