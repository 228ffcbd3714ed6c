import { DocumentEditing } from "#domain/canvas/DocumentEditing.ts";
import { ProjectData } from "#domain/document/ProjectData.ts";
import type { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import { LocaleEditing } from "#domain/localization/LocaleEditing.ts";
import { LocaleService } from "#domain/localization/LocaleService.ts";
import { RichText } from "#domain/text/RichText.ts";
import type { RichTextRun } from "#domain/text/RichTextRun.ts";

/** A text that the user types on the canvas: a draft above the document, which has the older one. */
export interface TextEdit {
  readonly rowId: string;
  readonly shapeId: string;
  /** The language that was shown when the edit began, into which it goes. */
  readonly localeCode: string;
  readonly draft: string;
  /** Absent for a text without styled runs. */
  readonly runs?: readonly RichTextRun[] | undefined;
  readonly runsChanged: boolean;
}

type Place = Pick<TextEdit, "rowId" | "shapeId">;

export const TextEdit = { open, shown, written, isReworded, following };

/** Begins with what the viewed language shows; none where the document has no such text. */
function open(document: ProjectData, { rowId, shapeId }: Place): TextEdit | undefined {
  const { activeLocaleCode } = ProjectData.resolvedLocaleState(document);
  const shape = shapeIn(document, { rowId, shapeId }, activeLocaleCode);
  if (shape?.type !== "text") return undefined;
  return {
    rowId,
    shapeId,
    localeCode: activeLocaleCode,
    draft: shape.text ?? "",
    runs: shape.richText ? RichText.editableRuns(shape) : undefined,
    runsChanged: false,
  };
}

/** The shape with what has been typed, as it will be drawn. */
function shown(
  shape: CanvasShapeModel,
  { draft, runs }: Pick<TextEdit, "draft" | "runs">,
): CanvasShapeModel {
  return { ...shape, text: draft, richText: runs && RichText.encode(runs) };
}

/** The document as it will be once the edit ends; the very same one without changes. */
function written(document: ProjectData, edit: TextEdit | undefined): ProjectData {
  if (!edit) return document;
  const { rowId, shapeId, localeCode, draft, runs, runsChanged } = edit;
  if (runs && !runsChanged) return document;
  const richText = runs && RichText.encode(runs);
  return DocumentEditing.commitText(document, rowId, shapeId, draft, localeCode, richText);
}

/** Whether a step has changed or removed the very words that the edit is about. */
function isReworded(edit: TextEdit, before: ProjectData, after: ProjectData): boolean {
  const [was, is] = [before, after].map((document) => shapeIn(document, edit, edit.localeCode));
  return was?.text !== is?.text || was?.richText !== is?.richText;
}

/** The edit after somebody else's step: it takes up new words, unless it has some of its own. */
function following(edit: TextEdit, before: ProjectData, after: ProjectData): TextEdit {
  const isOwn = written(before, edit) !== before;
  return isOwn || !isReworded(edit, before, after) ? edit : (open(after, edit) ?? edit);
}

function shapeIn(
  document: ProjectData,
  { rowId, shapeId }: Place,
  localeCode: string,
): CanvasShapeModel | undefined {
  const stored = ProjectData.row(document, rowId)?.shapes.find(({ id }) => id === shapeId);
  if (!stored || !LocaleEditing.hasLocale(document, localeCode)) return undefined;
  return LocaleService.resolveShape(stored, localeCode, ProjectData.resolvedLocaleState(document));
}
