import { DocumentEditing } from "#domain/canvas/DocumentEditing.ts";
import { Reach } from "#domain/canvas/Reach.ts";
import type { Size } from "#domain/core/geometry.ts";
import { ColorPalette } from "#domain/document/ColorPalette.ts";
import type { CodableColor } from "#domain/document/fills/CodableColor.ts";
import { ProjectData } from "#domain/document/ProjectData.ts";
import { ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";
import type { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import type { LocaleOverrideField } from "#domain/localization/overrides/LocaleOverrideField.ts";
import { createSelectionEdits } from "./createSelectionEdits.ts";
import type { Continuous, Editing } from "./editing.ts";

/** The row is the shape's, as the edit finds it. */
export type ShapeEdit = (shape: CanvasShapeModel, row: ScreenshotRow) => CanvasShapeModel;

/** Edits and removes shapes, and the colours that the project keeps for them. */
export function createShapeActions(editing: Editing) {
  const { get, apply, applyEdit } = editing;
  const { applyToSelection } = createSelectionEdits(editing);

  /** The selected shapes in drawing order, as stored. */
  function selectedShapes(): readonly CanvasShapeModel[] {
    const { rowId, shapeIds } = get().selection;
    const row = ProjectData.row(get().document, rowId);
    return row?.shapes.filter(({ id }) => shapeIds.has(id)) ?? [];
  }

  function updateShape(
    rowId: string,
    shapeId: string,
    edit: ShapeEdit,
    continuous: Continuous = false,
  ): void {
    applyEdit(`${rowId}/${shapeId}`, "Edit Shape", continuous, (data) =>
      DocumentEditing.updateShape(data, rowId, shapeId, (shape, row) =>
        Reach.kept(ScreenshotRow.size(row), shape, edit(shape, row)),
      ),
    );
  }

  function updateShapes(
    rowId: string,
    ids: ReadonlySet<string>,
    actionName: string,
    edit: ShapeEdit,
    continuous: Continuous = false,
  ): void {
    applyEdit(`${rowId}/${[...ids].join(",")}`, actionName, continuous, (data) =>
      updateInReach(data, rowId, ids, edit),
    );
  }

  return {
    selectedShapes,
    updateShape,
    updateShapes,
    deleteShape: (rowId: string, shapeId: string): void =>
      apply("Delete Shape", (data) =>
        DocumentEditing.deleteShapes(data, rowId, new Set([shapeId])),
      ),
    deleteSelection: (): void =>
      applyToSelection("Delete Shapes", (data, rowId, ids) =>
        DocumentEditing.deleteShapes(data, rowId, ids),
      ),
    clearShapeImage: (rowId: string, shapeId: string): void =>
      apply("Clear Screenshot", (data) => DocumentEditing.clearShapeImage(data, rowId, shapeId)),
    replaceSvg: (
      rowId: string,
      shapeId: string,
      markup: string,
      naturalSize: Size,
      color?: CodableColor,
    ): void =>
      apply("Replace SVG", (data) =>
        DocumentEditing.replaceSvg(data, rowId, shapeId, markup, naturalSize, color),
      ),
    addPaletteColor: (color: CodableColor): void =>
      apply("Add Color to Palette", (data) => ColorPalette.adding(data, color)),
    removePaletteColor: (color: CodableColor): void =>
      apply("Remove Color from Palette", (data) => ColorPalette.removing(data, color)),
    resetLocaleOverrides: (rowId: string, ids: ReadonlySet<string>): void =>
      apply("Reset Override", (data) => DocumentEditing.resetLocaleOverrides(data, rowId, ids)),
    clearLocaleOverrideField: (rowId: string, shapeId: string, field: LocaleOverrideField): void =>
      apply("Reset Override", (data) =>
        DocumentEditing.clearLocaleOverrideField(data, rowId, shapeId, field),
      ),
    removeShapeFillImage: (rowId: string, shapeId: string): void =>
      apply("Remove Fill Image", (data) => DocumentEditing.setFillImage(data, rowId, shapeId)),
  };
}

/** A place that is typed into a field is no reason to lose a shape. */
function updateInReach(
  data: ProjectData,
  rowId: string,
  ids: ReadonlySet<string>,
  edit: ShapeEdit,
): ProjectData {
  const row = ProjectData.row(data, rowId);
  if (!row) return data;
  const size = ScreenshotRow.size(row);
  return DocumentEditing.updateShapes(data, rowId, ids, (shape) =>
    Reach.kept(size, shape, edit(shape, row)),
  );
}
