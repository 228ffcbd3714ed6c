/**
 * Placing screenshots on a row: each goes into the device of a screenshot of the row, in order. The
 * staged document names the file that each picture must be written to before it is applied.
 */
import type { Point, Size } from "#domain/core/geometry.ts";
import { newId } from "#domain/core/newId.ts";
import type { PictureSource } from "#domain/document/ImageResources.ts";
import { LocaleState } from "#domain/document/LocaleState.ts";
import type { LocaleDefinition } from "#domain/document/LocaleState.ts";
import { ProjectData } from "#domain/document/ProjectData.ts";
import { ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";
import { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import { LocaleService } from "#domain/localization/LocaleService.ts";
import { withLocaleState } from "./editRow.ts";
import { pointShape, screenshotImageFileName, shownPicture } from "./pictureEdits.ts";
import { addShape, showShapeTypes } from "./shapeEdits.ts";
import { ShapeFactories } from "../ShapeFactories.ts";
import { insertTemplate } from "./templateEdits.ts";

export interface StagedImport {
  readonly data: ProjectData;
  /** One for each picture, in their order. */
  readonly fileNames: readonly string[];
  /** What the place of each showed before. */
  readonly replaced: readonly PictureSource[];
}

export interface LocaleSizes {
  readonly localeCode: string;
  readonly sizes: readonly Size[];
}

export interface LocaleCount {
  readonly localeCode: string;
  readonly count: number;
}

/** The device that takes a screenshot's picture: a framed one first, then the one nearest its middle. */
export function existingDeviceShape(
  row: ScreenshotRow,
  index: number,
): CanvasShapeModel | undefined {
  const middle = ScreenshotRow.templateCenter(row, index);
  const distance = (shape: CanvasShapeModel) =>
    Math.abs(shape.x + shape.width / 2 - middle.x) +
    Math.abs(shape.y + shape.height / 2 - middle.y);
  const isGeneric = (shape: CanvasShapeModel) => (shape.deviceFrameId === undefined ? 1 : 0);
  return row.shapes
    .filter(
      (shape) => shape.type === "device" && ScreenshotRow.owningTemplateIndex(row, shape) === index,
    )
    .toSorted((a, b) => isGeneric(a) - isGeneric(b) || distance(a) - distance(b))[0];
}

/** The device of each screenshot of the row. */
function templateDevices(row: ScreenshotRow): (CanvasShapeModel | undefined)[] {
  return row.templates.map((_, index) => existingDeviceShape(row, index));
}

/** The screenshots that an import fills: those with a device or, where none has one, all. */
function importTemplates(row: ScreenshotRow): number[] {
  const devices = templateDevices(row);
  const indexes = [...devices.keys()];
  const withDevice = indexes.filter((index) => devices[index]);
  return withDevice.length > 0 ? withDevice : indexes;
}

/** How many pictures an import can place when a row may hold `maxTemplates` screenshots. */
export function importCapacity(row: ScreenshotRow, maxTemplates: number): number {
  return importTemplates(row).length + Math.max(0, maxTemplates - row.templates.length);
}

/** A shape made for the picture, on top of the stack. */
export function addImageShape(
  data: ProjectData,
  rowId: string,
  center: Point,
  size: Size,
  localeCode?: string,
  id = newId(),
  make = ShapeFactories.imageShape,
): { data: ProjectData; fileName: string } {
  const fileName = screenshotImageFileName(id, localeCode);
  const row = ProjectData.row(data, rowId);
  if (!row) return { data, fileName };
  const shape = { ...make(row, center, size), id };
  const added = addShape(data, rowId, shape);
  return { data: pointShape(added, rowId, id, fileName, size, localeCode), fileName };
}

/**
 * Pictures left over get screenshots of their own at the end of the row. Hidden devices show again
 * before they are filled. Too few for the whole row begin in the device `firstId`, if one is named.
 */
export function stageImport(
  data: ProjectData,
  rowId: string,
  sizes: readonly Size[],
  localeCode?: string,
  firstId?: string,
): StagedImport {
  const row = ProjectData.row(data, rowId);
  if (!row || sizes.length === 0) return { data, fileNames: [], replaced: [] };

  const all = importTemplates(row);
  const first = row.shapes.find(({ id }) => id === firstId && sizes.length < all.length);
  const start = first ? ScreenshotRow.owningTemplateIndex(row, first) : 0;
  const targets = all.filter((index) => index >= start);
  let staged = showShapeTypes(data, rowId, ["device"]);
  for (let index = row.templates.length; targets.length < sizes.length; index++) {
    staged = insertTemplate(staged, rowId, index);
    targets.push(index);
  }
  const grown = ProjectData.row(staged, rowId) ?? row;
  const before = templateDevices(row);
  if (first) before[start] = first;
  const devices = devicesAfterGrowth(before, grown);

  const replaced: PictureSource[] = [];
  const fileNames = sizes.map((size, picture) => {
    const target = targets[picture] ?? 0;
    const device = devices[target];
    replaced.push({ fileName: device && shownPicture(staged, device, localeCode) });
    if (!device) {
      const center = ScreenshotRow.templateCenter(grown, target);
      const added = addImageShape(staged, rowId, center, size, localeCode);
      staged = added.data;
      return added.fileName;
    }
    const fileName = screenshotImageFileName(device.id, localeCode);
    staged = pointShape(staged, rowId, device.id, fileName, size, localeCode);
    return fileName;
  });
  return { data: staged, fileNames, replaced };
}

/**
 * The devices of the screenshots that were there, then those of the new ones. A device that hangs
 * past the old end of the row lies in a new screenshot now, but takes only one picture.
 */
function devicesAfterGrowth(
  devices: readonly (CanvasShapeModel | undefined)[],
  grown: ScreenshotRow,
): (CanvasShapeModel | undefined)[] {
  const free = { ...grown, shapes: grown.shapes.filter((shape) => !devices.includes(shape)) };
  return [...devices, ...templateDevices(free).slice(devices.length)];
}

/**
 * Adds the languages, then stages each batch in turn. The base language's batch comes first: another
 * language's picture also becomes the base picture of a device that has none.
 */
export function importLocalized(
  data: ProjectData,
  rowId: string,
  batches: readonly LocaleSizes[],
  adding: readonly LocaleDefinition[],
): StagedImport {
  const before = ProjectData.resolvedLocaleState(data);
  const state = adding.reduce(LocaleService.addLocale, before);
  const fileNames: string[] = [];
  const replaced: PictureSource[] = [];
  let staged = withLocaleState(data, before, state);
  for (const { localeCode, sizes } of batches) {
    const language = LocaleState.isBaseLocale(state, localeCode) ? undefined : localeCode;
    const batch = stageImport(staged, rowId, sizes, language);
    staged = batch.data;
    fileNames.push(...batch.fileNames);
    replaced.push(...batch.replaced);
  }
  return { data: staged, fileNames, replaced };
}

/** How many pictures that languages already have of their own such an import would replace. */
export function screenshotsReplaced(
  data: ProjectData,
  rowId: string,
  batches: readonly LocaleCount[],
): number {
  const row = ProjectData.row(data, rowId);
  if (!row) return 0;
  const state = ProjectData.resolvedLocaleState(data);
  const devices = templateDevices(row).filter((device) => device !== undefined);
  const hasOwn = (device: CanvasShapeModel, localeCode: string) =>
    LocaleState.isBaseLocale(state, localeCode)
      ? CanvasShapeModel.displayImageFileName(device) !== undefined
      : Boolean(LocaleState.override(state, localeCode, device.id)?.overrideImageFileName);
  return batches.reduce(
    (sum, { localeCode, count }) =>
      sum + devices.slice(0, count).filter((device) => hasOwn(device, localeCode)).length,
    0,
  );
}
