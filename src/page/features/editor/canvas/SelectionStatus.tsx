/*
 * Turns changes of the editor's store into short sentences for screen readers. A subscription
 * compares each new state with the one before: one set of functions works out what happened,
 * another describes the present selection, and the two are joined into one text. The comparisons
 * rely on identity, so a changed document or selection has to be a new object. Text is set only
 * when there is something new to tell.
 */
import { type ReactElement, useEffect, useState } from "react";
import { ShapeProperties } from "#domain/canvas/ShapeProperties.ts";
import { ProjectData } from "#domain/document/ProjectData.ts";
import { ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";
import { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import { SHAPE_LABELS } from "#domain/document/shapes/shapeTypes.ts";
import { t } from "#page/lib/interfaceLanguage.ts";
import { Told } from "#page/ui/Told.tsx";
import type { EditorState, EditorStore } from "../store/EditorStore.ts";
import { shownRow } from "../store/shownShapes.ts";

/** Tells those who don't see the canvas what is selected there, and what has happened to it. */
export function SelectionStatus({ store }: { readonly store: EditorStore }): ReactElement {
  // The turn is the key of the span, so each announcement replaces the element, even when its text
  // is the same as the last.
  const [told, setTold] = useState({ turn: 0, text: "" });
  useEffect(
    () =>
      store.subscribe((state, before) => {
        // Skips changes that touch neither, such as a gesture's progress while the document stays
        // the same.
        if (state.document === before.document && state.selection === before.selection) return;
        const happened = whatHappened(state, before);
        const selected = whatIsSelected(state);
        // Another shape is told of even if it is described as the last one was.
        const isNews = happened !== undefined || state.selection !== before.selection;
        // An edit that leaves the description as it was, with nothing else to tell, stays silent.
        if (!isNews && selected === whatIsSelected(before)) return;
        const text = happened === undefined ? selected : `${happened}. ${selected}`;
        setTold(({ turn }) => ({ turn: turn + 1, text }));
      }),
    [store],
  );
  return (
    <Told unseen>
      <span key={told.turn}>{told.text}</span>
    </Told>
  );
}

interface Identified {
  readonly id: string;
}

/**
 * Goes from none to many: no row, a row without selected shapes, several shapes by count, or a
 * single one by type, text and screenshot. An empty text is filtered out rather than leaving a
 * stray comma.
 */
function whatIsSelected({ document, selection }: EditorState): string {
  const shown = shownRow(document, selection.rowId);
  if (!shown) return t("No Selection");
  const { row, shapes } = shown;
  const selected = shapes.filter(({ id }) => selection.shapeIds.has(id));
  const [shape] = selected;
  if (!shape) return `${ScreenshotRow.displayLabel(row)}, ${t("Shapes")}: ${shapes.length}`;
  if (selected.length > 1) return t("%lld shapes", selected.length);
  const number = ScreenshotRow.owningTemplateIndex(row, shape) + 1;
  return [
    t(SHAPE_LABELS[shape.type]),
    shape.type === "text" && shape.text,
    t("Screenshot %lld of %lld", number, row.templates.length),
  ]
    .filter(Boolean)
    .join(", ");
}

/**
 * The order of the checks decides: undo and redo come first, since they too may move or remove
 * things and would otherwise be told as such.
 */
function whatHappened(state: EditorState, before: EditorState): string | undefined {
  const { history, document } = state;
  if (document === before.document) return undefined;
  // Undoing is recognized by the redo list growing.
  if (history.redo.length > before.history.redo.length) return t("Undo");
  // Redoing brings back the very snapshot that was last in the redo list. With an empty list this
  // compares with undefined and fails.
  if (document === before.history.redo.at(-1)?.snapshot) return t("Redo");
  // Another language may have the shape elsewhere.
  if (activeLocale(document) !== activeLocale(before.document)) return undefined;
  const moved = whatMoved(state, before);
  const earlier = selectedShape(before);
  if (moved !== undefined || !earlier) return moved;
  // Searched in the row that was selected before, because the selection may have changed along
  // with the shape's removal.
  const shown = shownRow(document, before.selection.rowId);
  const shape = shown?.shapes.find(({ id }) => id === earlier.id);
  if (!shown || !shape) return t("Removed");
  const picture = CanvasShapeModel.displayImageFileName(shape);
  if (picture !== undefined && picture !== CanvasShapeModel.displayImageFileName(earlier)) {
    return `${t("Added")}: ${t("Image")}`;
  }
  // Another size or rotation may shift a shape by a hair.
  const distance = Math.hypot(shape.x - earlier.x, shape.y - earlier.y);
  // A shift of 0.3 both ways is a distance of about 0.42 and goes untold; a nudge by 10 is told.
  if (distance < 0.5) return undefined;
  const [x, y] = (["x", "y"] as const).map((axis) =>
    ShapeProperties.geometryValue(shown.row, shape, axis),
  );
  return `${t("Moved")}: X ${x}, Y ${y}`;
}

/** A row among the others, or a screenshot in its row. */
function whatMoved(state: EditorState, before: EditorState): string | undefined {
  const { rows } = state.document;
  // Swapping neighbours changes two places, and the direction tells which holds the moved item:
  // the first after going back, the last otherwise. From A, B, C to B, A, C places 0 and 1 differ;
  // moving A down picks 1, moving B up picks 0. This depends on the action names ending in " Up"
  // or " Left".
  const goesBack = / (Up|Left)$/.test(state.history.undo.at(-1)?.actionName ?? "");
  const movedIndex = (now: readonly Identified[], earlier: readonly Identified[]) => {
    // With another length something was added or removed, not moved.
    if (now.length !== earlier.length) return -1;
    const isElsewhere = ({ id }: Identified, index: number) => id !== earlier[index]?.id;
    return goesBack ? now.findIndex(isElsewhere) : now.findLastIndex(isElsewhere);
  };
  const index = movedIndex(rows, before.document.rows);
  // An index of -1 finds no row, so the search goes on to the screenshots.
  const row = rows[index];
  if (row) {
    const place = t("%lld of %lld", index + 1, rows.length);
    return `${t("Moved")}: ${ScreenshotRow.displayLabel(row)}, ${place}`;
  }
  for (const [position, { templates }] of rows.entries()) {
    const earlier = before.document.rows[position]?.templates ?? [];
    // Adding one makes the number count from 1 and turns -1 into 0, which stands for no move.
    const number = movedIndex(templates, earlier) + 1;
    if (number > 0)
      return `${t("Moved")}: ${t("Screenshot %lld of %lld", number, templates.length)}`;
  }
  return undefined;
}

function activeLocale(document: ProjectData): string {
  return ProjectData.resolvedLocaleState(document).activeLocaleCode;
}

/**
 * With several shapes selected, only the first in the row's order is followed.
 */
function selectedShape({ document, selection }: EditorState): CanvasShapeModel | undefined {
  const shapes = shownRow(document, selection.rowId)?.shapes;
  return shapes?.find(({ id }) => selection.shapeIds.has(id));
}
