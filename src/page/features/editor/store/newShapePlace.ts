import { ShapeFactories } from "#domain/canvas/ShapeFactories.ts";
import type { Point } from "#domain/core/geometry.ts";
import type { ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";
import type { EditorData } from "./EditorData.ts";
import type { SharedActions } from "./SharedActions.ts";
import { shownRow } from "./shownShapes.ts";

/** Where a new shape goes: into the screenshot at which the user is, unless a point is given. */
export interface ShapePlace {
  readonly rowId: string;
  readonly center?: Point | undefined;
}

/** The place in the selected row, or in the one that is named; none where nothing can be added. */
export function newShapePlace(
  state: EditorData & SharedActions,
  place?: ShapePlace,
): { readonly row: ScreenshotRow; readonly center: Point } | undefined {
  const shown = shownRow(state.document, place?.rowId ?? state.selection.rowId);
  if (!shown || state.previewingRows.has(shown.row.id)) return undefined;
  const { row, shapes } = shown;
  if (place?.center) return { row, center: place.center };

  const pressed = state.pressedX(row.id);
  const selected = shapes.find(({ id }) => state.selection.shapeIds.has(id));
  // One that lies across several screenshots was pressed on one of them.
  const isPressed =
    pressed !== undefined &&
    selected !== undefined &&
    pressed >= selected.x &&
    pressed <= selected.x + selected.width;
  const x = selected && !isPressed ? selected.x + selected.width / 2 : pressed;
  const view = state.rowViewport(row.id);
  const center = ShapeFactories.placementCenter(row, x);
  const isInView = x !== undefined && (view?.shows(x) || view?.shows(center.x));
  return {
    row,
    center: isInView ? center : ShapeFactories.placementCenter(row, view?.visibleCenterX()),
  };
}
