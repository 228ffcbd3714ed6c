import { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import type { RichTextRun } from "#domain/text/RichTextRun.ts";
import type { Editing } from "./editing.ts";
import { shownRow } from "./shownShapes.ts";
import { TextEdit } from "./TextEdit.ts";

/** Typing into a text on the canvas. Closing always commits; there is no discarding. */
export function createTextEditActions({ get, set, select, keepTyped, scheduleSave }: Editing) {
  function beginTextEdit(rowId: string, shapeId: string): void {
    get().commitPendingEdits();
    const { document } = get();
    const textEdit = TextEdit.open(document, { rowId, shapeId });
    if (!textEdit) return;
    select({ rowId, shapeIds: new Set([shapeId]) });
    const isLocked = get()
      .selectedShapes()
      .some((shape) => shape.isLocked);
    if (!isLocked) set({ textEdit });
  }

  function updateTextDraft(draft: string, runs?: readonly RichTextRun[]): void {
    const { textEdit } = get();
    if (!textEdit) return;
    const runsChanged = runs !== undefined || textEdit.runs !== undefined;
    set({ textEdit: { ...textEdit, draft, runs, runsChanged } });
    scheduleSave();
  }

  function commitTextEdit(): void {
    const { textEdit } = get();
    if (!textEdit) return;
    set({ textEdit: undefined });
    keepTyped(textEdit);
    const { waiting, isDue, version } = get().catalogMemory;
    const isLeftOut = isDue && version !== undefined;
    // The catalog of a save beside it gets the text. What others wrote for it comes with the answer.
    if (isLeftOut || waiting.length > 0) scheduleSave(false);
  }

  /** Ends the text edit and the crop mode of shapes that the selection, or their picture, has left. */
  function endEditsOutsideSelection(): void {
    const { selection, textEdit, croppingShapeId, document } = get();
    const { rowId, shapeIds } = selection;
    if (textEdit && !(rowId === textEdit.rowId && shapeIds.has(textEdit.shapeId))) {
      commitTextEdit();
    }
    if (croppingShapeId === undefined) return;
    const shape = shownRow(document, rowId)?.shapes.find(({ id }) => id === croppingShapeId);
    const isAlone = shapeIds.size === 1 && shapeIds.has(croppingShapeId);
    const hasPicture = shape && CanvasShapeModel.croppablePicture(shape) !== undefined;
    if (!hasPicture || shape.isLocked || !isAlone) get().endImageCrop();
  }

  return {
    beginTextEdit,
    updateTextDraft,
    commitTextEdit,
    endEditsOutsideSelection,
  };
}
