import { DocumentEditing } from "#domain/canvas/DocumentEditing.ts";
import { Reach } from "#domain/canvas/Reach.ts";
import { ShapeFactories } from "#domain/canvas/ShapeFactories.ts";
import type { Point, Size } from "#domain/core/geometry.ts";
import type { CodableColor } from "#domain/document/fills/CodableColor.ts";
import { ProjectData } from "#domain/document/ProjectData.ts";
import { ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";
import type { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import type { ShapeType } from "#domain/document/shapes/shapeTypes.ts";
import type { Editing } from "./editing.ts";

/** Where a new shape goes: in the middle of what is visible of the row unless a point is given. */
export interface ShapePlace {
  readonly rowId: string;
  readonly center?: Point | undefined;
}

/** Adds new shapes on top of the selected row, or of the one that the place names. */
export function createInsertActions({ get, apply, land, host }: Editing) {
  function insertBuilt(
    place: ShapePlace | undefined,
    build: (row: ScreenshotRow, center: Point) => CanvasShapeModel | undefined,
    step = apply,
  ): void {
    const { document, selection, previewingRows, rowViewport } = get();
    const row = ProjectData.row(document, place?.rowId ?? selection.rowId);
    if (!row || previewingRows.has(row.id)) return;
    const center =
      place?.center ?? ShapeFactories.placementCenter(row, rowViewport(row.id)?.visibleCenterX());
    const built = build(row, center);
    if (!built) return;
    const shape = { ...built, ...Reach.placed(ScreenshotRow.size(row), built, built) };
    step("Add Shape", (data) => DocumentEditing.addShape(data, row.id, shape));
    // Who goes on with a text beside a drop keeps it.
    if (!get().textEdit) get().selectShape(row.id, shape.id);
  }

  return {
    insertShape: (type: ShapeType, place?: ShapePlace): void =>
      insertBuilt(place, (row, center) =>
        ShapeFactories.defaultShape(type, row, center, host.textHeight),
      ),
    insertSvg: (
      markup: string,
      naturalSize: Size,
      color?: CodableColor,
      place?: ShapePlace,
    ): void =>
      insertBuilt(place, (row, center) =>
        ShapeFactories.svg(row, center, markup, naturalSize, color),
      ),
    dropSvg: (markup: string, naturalSize: Size, place: ShapePlace): void =>
      insertBuilt(
        place,
        (row, center) => ShapeFactories.svg(row, center, markup, naturalSize),
        land,
      ),
  };
}
