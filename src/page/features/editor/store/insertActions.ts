import { besideItsLike } from "#domain/canvas/besideItsLike.ts";
import { DocumentEditing } from "#domain/canvas/DocumentEditing.ts";
import { newText, newTextOn } from "#domain/canvas/newText.ts";
import { Reach } from "#domain/canvas/Reach.ts";
import { ShapeFactories } from "#domain/canvas/ShapeFactories.ts";
import type { Size } from "#domain/core/geometry.ts";
import type { CodableColor } from "#domain/document/fills/CodableColor.ts";
import { ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";
import type { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import type { ShapeType } from "#domain/document/shapes/shapeTypes.ts";
import type { Editing } from "./editing.ts";
import { type NewShapePlace, newShapePlace, type ShapePlace } from "./newShapePlace.ts";

/** Adds new shapes on top of the selected row, or of the one that the place names. */
export function createInsertActions({ get, apply, land, host }: Editing) {
  function insertBuilt(
    place: ShapePlace | undefined,
    build: (at: NewShapePlace) => CanvasShapeModel | undefined,
    step = apply,
  ): void {
    const at = newShapePlace(get(), place);
    const built = at && build(at);
    if (!built) return;
    const { row } = at;
    const shape = { ...built, ...Reach.placed(ScreenshotRow.size(row), built, built) };
    step("Add Shape", (data) => DocumentEditing.addShape(data, row.id, shape));
    // Who goes on with a text beside a drop keeps it.
    if (!get().textEdit) get().selectShape(row.id, shape.id);
    if (!place?.center) get().rowViewport(row.id)?.reveal(shape);
  }

  return {
    insertShape: (type: ShapeType, place?: ShapePlace): void =>
      insertBuilt(place, ({ row, center, selected }) => {
        const { textHeight } = host;
        if (type === "text") {
          return (
            (selected && newTextOn(row, selected, textHeight)) ??
            newText(row, center, textHeight, place?.center !== undefined)
          );
        }
        const shape = ShapeFactories.defaultShape(type, row, center, textHeight);
        return shape && besideItsLike(row, shape);
      }),
    insertSvg: (
      markup: string,
      naturalSize: Size,
      color?: CodableColor,
      place?: ShapePlace,
    ): void =>
      insertBuilt(place, ({ row, center }) =>
        besideItsLike(row, ShapeFactories.svg(row, center, markup, naturalSize, color)),
      ),
    dropSvg: (markup: string, naturalSize: Size, place: ShapePlace): void =>
      insertBuilt(
        place,
        ({ row, center }) => ShapeFactories.svg(row, center, markup, naturalSize),
        land,
      ),
  };
}
