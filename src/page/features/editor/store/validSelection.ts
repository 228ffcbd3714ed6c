import { ProjectData } from "#domain/document/ProjectData.ts";
import { ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";
import { type EditorSelection, NO_SHAPES } from "./EditorData.ts";

/** Drops what the document no longer has or shows; an unchanged selection stays the very same record. */
export function validSelection(selection: EditorSelection, document: ProjectData): EditorSelection {
  const { rowId, shapeIds } = selection;
  if (rowId === undefined) return selection;
  const row = ProjectData.row(document, rowId);
  if (!row) return { shapeIds: NO_SHAPES };
  const shapes = ScreenshotRow.editableShapes(row);
  const kept = shapes.filter(({ id }) => shapeIds.has(id)).map(({ id }) => id);
  return kept.length === shapeIds.size ? selection : { rowId, shapeIds: new Set(kept) };
}
