import { ShapeFactories } from "#domain/canvas/ShapeFactories.ts";
import type { Point } from "#domain/core/geometry.ts";
import type { ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";
import type { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import type { EditorData } from "./EditorData.ts";
import type { SharedActions } from "./SharedActions.ts";
import { shownRow } from "./shownShapes.ts";

/** Where a new shape goes: into the screenshot at which the user is, unless a point is given. */
export interface ShapePlace {
  readonly rowId: string;
  readonly center?: Point | undefined;
}

export interface NewShapePlace {
  readonly row: ScreenshotRow;
  readonly center: Point;
  /** The only selected shape, where the new one goes into its screenshot. */
  readonly selected?: CanvasShapeModel | undefined;
}

/** The place in the selected row, or in the one that is named; none where nothing can be added. */
export function newShapePlace(
  state: EditorData & SharedActions,
  place?: ShapePlace,
): NewShapePlace | undefined {
  const shown = shownRow(state.document, place?.rowId ?? state.selection.rowId);
  if (!shown || state.previewingRows.has(shown.row.id)) return undefined;
  const { row, shapes } = shown;
  if (place?.center) return { row, center: place.center };

  const pressed = state.pressedX(row.id);
  const selected = shapes.filter(({ id }) => state.selection.shapeIds.has(id));
  const [first, other] = selected;
  // One that lies across several screenshots was pressed on one of them.
  const isPressed = selected.some(
    ({ x, width }) => pressed !== undefined && pressed >= x && pressed <= x + width,
  );
  const x = first && !isPressed ? first.x + first.width / 2 : pressed;
  const view = state.rowViewport(row.id);
  const center = ShapeFactories.placementCenter(row, x);
  const isInView = x !== undefined && (view?.shows(x) || view?.shows(center.x));
  return isInView
    ? { row, center, selected: other ? undefined : first }
    : { row, center: ShapeFactories.placementCenter(row, view?.visibleCenterX()) };
}
