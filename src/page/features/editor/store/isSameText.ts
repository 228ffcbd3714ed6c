import { deepEqual } from "#domain/core/deepEqual.ts";
import { ProjectData } from "#domain/document/ProjectData.ts";
import type { TextEdit } from "./EditorData.ts";
import { shownRow } from "./shownShapes.ts";

/** Whether both documents show the user the same text where one is being typed. */
export function isSameText(textEdit: TextEdit, a: ProjectData, b: ProjectData): boolean {
  return deepEqual(editedText(a, textEdit), editedText(b, textEdit));
}

/** What the user sees of the text, and in which language. */
function editedText(document: ProjectData, { rowId, shapeId }: TextEdit) {
  const { activeLocaleCode } = ProjectData.resolvedLocaleState(document);
  const shape = shownRow(document, rowId)?.shapes.find(({ id }) => id === shapeId);
  return { activeLocaleCode, shape };
}
