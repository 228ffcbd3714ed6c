/** The pictures that shapes show. An edit only names a picture's file: the caller sees to that. */
import type { Size } from "#domain/core/geometry.ts";
import { newId } from "#domain/core/newId.ts";
import { CanvasShapeModelDevice } from "#domain/deviceFrames/CanvasShapeModelDevice.ts";
import { BackgroundImageConfig } from "#domain/document/fills/BackgroundImageConfig.ts";
import { LocaleState } from "#domain/document/LocaleState.ts";
import type { ShapeLocaleOverride } from "#domain/document/LocaleState.ts";
import { ImageResources } from "#domain/document/ImageResources.ts";
import { ProjectData } from "#domain/document/ProjectData.ts";
import { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import { ExportFileNaming } from "#domain/export/ExportFileNaming.ts";
import { holdOverriddenGeometry } from "#domain/localization/overrides/holdOverriddenGeometry.ts";
import { LocaleService } from "#domain/localization/LocaleService.ts";
import { nonZero } from "#domain/localization/overrides/overrideEntry.ts";
import { withLocaleState, withRow, withShape } from "./editRow.ts";
import { clearLocaleOverrideField } from "./overrideEdits.ts";

/** A fresh name each time, so that a picture cached under an older one never shows through. */
export function screenshotImageFileName(shapeId: string, localeCode?: string): string {
  const name = localeCode === undefined ? shapeId : localeFileStem(shapeId, localeCode);
  return `${name}-${newId()}.png`;
}

/**
 * The edited document, where shapes that get these new pictures show what they do `now`, unless `before`
 * names that, too: it was asked for later. Those that take a picture's proportions get the new ones.
 */
export function keepNewerPictures(
  edited: ProjectData,
  fileNames: readonly string[],
  before: unknown,
  now: ProjectData,
): ProjectData {
  if (fileNames.length === 0) return edited;
  const known = ImageResources.referenced(before);
  const newer = [...ImageResources.referenced(now)].filter((fileName) => !known.has(fileName));
  const shapes = now.rows.flatMap((row) => row.shapes).filter((shape) => !followsPicture(shape));
  const placeOf = (fileName: string) => fileName.replace(/(-[^-]+){5}\.png$/, "");
  const kept = fileNames.flatMap((other) => {
    const place = placeOf(other);
    const isOnShape = shapes.some(({ id }) => `${place}-`.startsWith(`${id}-`));
    const fileName = isOnShape && newer.find((name) => placeOf(name) === place);
    return fileName ? [[other, { fileName }] as const] : [];
  });
  return ImageResources.replaced(edited, new Map(kept));
}

export function fillImageFileName(id: string): string {
  return `fill-${id}.png`;
}

export function localeFileStem(shapeId: string, localeCode: string): string {
  return `${shapeId}-${ExportFileNaming.languageComponent(localeCode)}`;
}

/** The file that a shape shows, in one language or as the base. */
export function shownPicture(
  data: ProjectData,
  shape: CanvasShapeModel,
  localeCode?: string,
): string | undefined {
  const state = ProjectData.resolvedLocaleState(data);
  const language = localeCode ?? LocaleState.baseLocaleCode(state);
  return CanvasShapeModel.displayImageFileName(LocaleService.resolveShape(shape, language, state));
}

/**
 * Makes a shape show the picture, in one language or as the base. A shape without a base picture
 * gets it as that too, so that no other language shows an empty frame.
 */
export function pointShape(
  data: ProjectData,
  rowId: string,
  shapeId: string,
  fileName: string,
  imageSize: Size,
  localeCode?: string,
): ProjectData {
  const row = ProjectData.row(data, rowId);
  const stored = row?.shapes.find((shape) => shape.id === shapeId);
  if (!row || !stored) return data;

  const needsBase =
    localeCode === undefined || CanvasShapeModel.displayImageFileName(stored) === undefined;
  const base = needsBase
    ? followingPicture(CanvasShapeModel.withDisplayImageFileName(stored, fileName), imageSize)
    : stored;
  const edited = withRow(data, withShape(row, base));
  const before = ProjectData.resolvedLocaleState(data);
  const held = holdOverriddenGeometry(before, [stored], [base], hasOwnPicture);
  if (localeCode === undefined) return withLocaleState(edited, before, held);

  const override: ShapeLocaleOverride = {
    ...LocaleState.override(held, localeCode, shapeId),
    overrideImageFileName: fileName,
    ...followingOffsets(base, imageSize),
  };
  const state = LocaleService.setShapeOverride(held, localeCode, shapeId, override);
  return withLocaleState(edited, before, state);
}

/** The frame that took the proportions of a language's own picture belongs to that picture. */
function hasOwnPicture(override: ShapeLocaleOverride): boolean {
  return override.overrideImageFileName !== undefined;
}

/** A device without a frame of its own takes the proportions of its picture. */
function followingPicture(shape: CanvasShapeModel, imageSize: Size): CanvasShapeModel {
  if (!followsPicture(shape)) return shape;
  return CanvasShapeModelDevice.adaptedToImageAspectRatio(shape, imageSize);
}

function followsPicture(shape: CanvasShapeModel): boolean {
  return shape.type === "device" && CanvasShapeModelDevice.flexesToImageAspect(shape);
}

/** What one language adds to the stored frame so that its picture shows at its own proportions. */
function followingOffsets(shape: CanvasShapeModel, imageSize: Size): ShapeLocaleOverride {
  if (!followsPicture(shape)) return {};
  const adapted = followingPicture(shape, imageSize);
  return {
    offsetX: nonZero(adapted.x - shape.x),
    offsetWidth: nonZero(adapted.width - shape.width),
  };
}

/** `pointShape` for a picture that the user drops on a shape or picks for it. */
export function setShapeImage(
  data: ProjectData,
  rowId: string,
  shapeId: string,
  fileName: string,
  imageSize: Size,
  localeCode?: string,
): ProjectData {
  const shape = ProjectData.row(data, rowId)?.shapes.find((other) => other.id === shapeId);
  if (!shape || !CanvasShapeModel.acceptsImage(shape)) return data;
  return pointShape(data, rowId, shapeId, fileName, imageSize, localeCode);
}

/**
 * Removes the picture that the language being viewed shows: its own where it has one, else the base
 * picture, for every language that showed it.
 */
export function clearShapeImage(data: ProjectData, rowId: string, shapeId: string): ProjectData {
  const row = ProjectData.row(data, rowId);
  const shape = row?.shapes.find((other) => other.id === shapeId);
  if (!row || !shape || shape.isLocked) return data;

  const state = ProjectData.resolvedLocaleState(data);
  const language = state.activeLocaleCode;
  if (shownPicture(data, shape, language) === undefined) return data;
  if (LocaleService.overriddenFields(shape, language, state).has("image")) {
    return clearLocaleOverrideField(data, rowId, shapeId, "image");
  }
  return withRow(data, withShape(row, CanvasShapeModel.withDisplayImageFileName(shape, undefined)));
}

/** Sets or removes the file of a shape's picture fill; its other settings stay. */
export function setFillImage(
  data: ProjectData,
  rowId: string,
  shapeId: string,
  fileName?: string,
): ProjectData {
  const row = ProjectData.row(data, rowId);
  const shape = row?.shapes.find((other) => other.id === shapeId);
  if (!row || !shape || (fileName === undefined && !shape.fillImageConfig)) return data;
  const fillImageConfig = { ...(shape.fillImageConfig ?? BackgroundImageConfig.make()), fileName };
  const fillStyle = shape.fillStyle ?? (fileName === undefined ? undefined : "image");
  return withRow(data, withShape(row, { ...shape, fillImageConfig, fillStyle }));
}
