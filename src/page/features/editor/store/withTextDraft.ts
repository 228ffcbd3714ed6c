import { DocumentEditing } from "#domain/canvas/DocumentEditing.ts";
import type { ProjectData } from "#domain/document/ProjectData.ts";
import { RichText } from "#domain/text/RichText.ts";
import type { TextEdit } from "./EditorData.ts";

/** The document as it will be once the open text edit ends; the very same one without changes. */
export function withTextDraft(document: ProjectData, textEdit: TextEdit | undefined): ProjectData {
  if (!textEdit) return document;
  const { rowId, shapeId, localeCode, draft, runs, runsChanged } = textEdit;
  if (runs && !runsChanged) return document;
  const richText = runs && RichText.encode(runs);
  return DocumentEditing.commitText(document, rowId, shapeId, draft, localeCode, richText);
}
