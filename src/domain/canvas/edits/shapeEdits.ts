/** Edits of a row's shapes. Where a language counts, a shape is edited as that language shows it. */
import type { Size } from "#domain/core/geometry.ts";
import { ColorPalette } from "#domain/document/ColorPalette.ts";
import type { CodableColor } from "#domain/document/fills/CodableColor.ts";
import { LocaleState } from "#domain/document/LocaleState.ts";
import { ProjectData } from "#domain/document/ProjectData.ts";
import type { ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";
import { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import type { ShapeType } from "#domain/document/shapes/shapeTypes.ts";
import { holdOverriddenGeometry } from "#domain/localization/overrides/holdOverriddenGeometry.ts";
import { LocaleService } from "#domain/localization/LocaleService.ts";
import { RichText } from "#domain/text/RichText.ts";
import { replaceRow, withLocaleState, withRow, withShape } from "./editRow.ts";
import { withoutOrphans } from "./overrideEdits.ts";

/** Puts the shape on top of the row's stack, and in view. */
export function addShape(data: ProjectData, rowId: string, shape: CanvasShapeModel): ProjectData {
  const row = ProjectData.row(data, rowId);
  if (!row) return data;
  const grown = withRow(data, { ...row, shapes: [...row.shapes, shape] });
  return showShapeTypes(grown, rowId, [shape.type]);
}

/** Opens a collapsed row, and shows the types again if it hides them. */
export function showShapeTypes(
  data: ProjectData,
  rowId: string,
  types: readonly ShapeType[],
): ProjectData {
  const row = ProjectData.row(data, rowId);
  if (!row) return data;
  const hiddenShapeTypes = row.hiddenShapeTypes.filter((type) => !types.includes(type));
  if (!row.isCollapsed && hiddenShapeTypes.length === row.hiddenShapeTypes.length) return data;
  return withRow(data, { ...row, isCollapsed: false, hiddenShapeTypes });
}

/** The shapes go with what every language stored for them; their pictures stay on disk for undo. */
export function deleteShapes(
  data: ProjectData,
  rowId: string,
  ids: ReadonlySet<string>,
  { includeLocked = false }: { readonly includeLocked?: boolean } = {},
): ProjectData {
  const row = ProjectData.row(data, rowId);
  const goes = (shape: CanvasShapeModel) => ids.has(shape.id) && (includeLocked || !shape.isLocked);
  const removed = new Set(row?.shapes.filter(goes).map((shape) => shape.id));
  if (!row || removed.size === 0) return data;
  const shapes = row.shapes.filter((shape) => !removed.has(shape.id));
  return withoutOrphans(withRow(data, { ...row, shapes }), removed);
}

/** New base text of a string that several shapes share reaches all of them. */
export function updateShape(
  data: ProjectData,
  rowId: string,
  shapeId: string,
  edit: (shape: CanvasShapeModel, row: ScreenshotRow) => CanvasShapeModel,
  localeCode?: string,
): ProjectData {
  const row = ProjectData.row(data, rowId);
  const stored = row?.shapes.find((shape) => shape.id === shapeId);
  if (!row || !stored) return data;

  const before = ProjectData.resolvedLocaleState(data);
  const language = localeCode ?? before.activeLocaleCode;
  const editInRow = (shown: CanvasShapeModel) => edit(shown, row);
  const { shapes, state } = LocaleService.editShapes([stored], editInRow, before, language);
  const shape = shapes[0] ?? stored;
  let rows = replaceRow(data.rows, withShape(row, shape));
  if (
    stored.translationKey !== undefined &&
    LocaleState.isBaseLocale(before, language) &&
    shape.text !== undefined &&
    shape.text !== stored.text
  ) {
    rows = withSharedBaseText(rows, stored.translationKey, shape.text);
  }
  return withLocaleState({ ...data, rows }, before, state);
}

/** Edits each of the shapes alone, locked ones too. */
export function updateShapes(
  data: ProjectData,
  rowId: string,
  ids: ReadonlySet<string>,
  edit: (shape: CanvasShapeModel) => CanvasShapeModel,
  localeCode?: string,
): ProjectData {
  const row = ProjectData.row(data, rowId);
  if (!row) return data;
  const chosen = row.shapes.filter((shape) => ids.has(shape.id));
  const before = ProjectData.resolvedLocaleState(data);
  const edited = LocaleService.editShapes(chosen, edit, before, localeCode);
  const byId = new Map(edited.shapes.map((shape) => [shape.id, shape]));
  const shapes = row.shapes.map((shape) => byId.get(shape.id) ?? shape);
  return withLocaleState(withRow(data, { ...row, shapes }), before, edited.state);
}

/** The text given to every shape that shows the string, in the style that its words have there. */
function withSharedBaseText(
  rows: readonly ScreenshotRow[],
  key: string,
  text: string,
): readonly ScreenshotRow[] {
  const isStale = (shape: CanvasShapeModel) =>
    shape.type === "text" && LocaleService.textTranslationKey(shape) === key && shape.text !== text;
  return rows.map((row) => {
    if (!row.shapes.some(isStale)) return row;
    return {
      ...row,
      shapes: row.shapes.map((shape) => (isStale(shape) ? RichText.reworded(shape, text) : shape)),
    };
  });
}

/**
 * Writes what the inline editor produced in the language that it was opened in. The edit starts from
 * the live shape, so what else changed meanwhile survives.
 */
export function commitText(
  data: ProjectData,
  rowId: string,
  shapeId: string,
  text: string,
  localeCode: string,
  richText?: string,
): ProjectData {
  const stored = ProjectData.row(data, rowId)?.shapes.find((shape) => shape.id === shapeId);
  if (!stored) return data;
  const shown = LocaleService.resolveShape(
    stored,
    localeCode,
    ProjectData.resolvedLocaleState(data),
  );
  const runs = text === "" ? undefined : richText;
  if ((shown.text ?? "") === text && shown.richText === runs) return data;
  const edit = (shape: CanvasShapeModel) => ({ ...shape, text, richText: runs });
  return updateShape(data, rowId, shapeId, edit, localeCode);
}

/** The ids of the row's unlocked shapes among the given ones, in stacking order. */
export function unlockedIds(
  data: ProjectData,
  rowId: string,
  ids: ReadonlySet<string>,
): ReadonlySet<string> {
  const shapes = ProjectData.row(data, rowId)?.shapes ?? [];
  return new Set(
    shapes.filter((shape) => ids.has(shape.id) && !shape.isLocked).map((shape) => shape.id),
  );
}

/** Moves the unlocked shapes, in the language being viewed unless told. */
export function moveShapes(
  data: ProjectData,
  rowId: string,
  ids: ReadonlySet<string>,
  dx: number,
  dy: number,
  localeCode?: string,
): ProjectData {
  const moving = unlockedIds(data, rowId, ids);
  if ((dx === 0 && dy === 0) || moving.size === 0) return data;
  const move = (shape: CanvasShapeModel) => CanvasShapeModel.translated(shape, dx, dy);
  return updateShapes(data, rowId, moving, move, localeCode);
}

/** New artwork in the old frame, recoloured only when a colour is given. */
export function replaceSvg(
  data: ProjectData,
  rowId: string,
  shapeId: string,
  svgContent: string,
  naturalSize: Size,
  color?: CodableColor,
): ProjectData {
  const row = ProjectData.row(data, rowId);
  const stored = row?.shapes.find((shape) => shape.id === shapeId);
  if (!row || !stored) return data;
  const isColored = color !== undefined;
  const shape: CanvasShapeModel = {
    ...CanvasShapeModel.fittedToAspect(stored, naturalSize),
    svgContent,
    svgUseColor: (stored.svgUseColor ?? false) === isColored ? stored.svgUseColor : isColored,
    colorData: color && !ColorPalette.sameColor(color, stored.colorData) ? color : stored.colorData,
  };
  const state = ProjectData.resolvedLocaleState(data);
  const held = holdOverriddenGeometry(state, [stored], [shape]);
  return withLocaleState(withRow(data, withShape(row, shape)), state, held);
}

/** Brings the shapes to the top or the bottom of the stack, in the order they had. */
export function reorderShapes(
  data: ProjectData,
  rowId: string,
  ids: ReadonlySet<string>,
  toFront: boolean,
): ProjectData {
  const row = ProjectData.row(data, rowId);
  if (!row) return data;
  const chosen = row.shapes.filter((shape) => ids.has(shape.id));
  const others = row.shapes.filter((shape) => !ids.has(shape.id));
  const shapes = toFront ? [...others, ...chosen] : [...chosen, ...others];
  const isSameOrder = shapes.every((shape, index) => shape === row.shapes[index]);
  return isSameOrder ? data : withRow(data, { ...row, shapes });
}

export function setLocked(
  data: ProjectData,
  rowId: string,
  ids: ReadonlySet<string>,
  locked: boolean,
): ProjectData {
  const row = ProjectData.row(data, rowId);
  const changes = (shape: CanvasShapeModel) =>
    ids.has(shape.id) && (shape.isLocked ?? false) !== locked;
  if (!row?.shapes.some(changes)) return data;
  const shapes = row.shapes.map((shape) =>
    changes(shape) ? { ...shape, isLocked: locked || undefined } : shape,
  );
  return withRow(data, { ...row, shapes });
}
