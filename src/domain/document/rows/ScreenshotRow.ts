import { Bounds } from "#domain/core/Bounds.ts";
import type { Point, Rect, Size } from "#domain/core/geometry.ts";
import {
  boolean,
  listOf,
  nested,
  nullable,
  number,
  oneOf,
  optional,
  required,
  someOf,
  string,
  withDefault,
  withFallback,
} from "#domain/core/JsonFields.ts";
import type { JsonCodec, RecordOf } from "#domain/core/JsonFields.ts";
import { storedRecord } from "#domain/core/storedRecord.ts";
import { clamp } from "#domain/core/numbers.ts";
import { DEVICE_CATEGORIES } from "#domain/deviceFrames/DeviceCategory.ts";
import { BACKGROUND } from "../fills/BackgroundFields.ts";
import type { BackgroundFields } from "../fills/BackgroundFields.ts";
import { BackgroundImageConfig } from "../fills/BackgroundImageConfig.ts";
import { CodableColor } from "../fills/CodableColor.ts";
import { CanvasHitTesting } from "../shapes/CanvasHitTesting.ts";
import { CanvasShapeModel } from "../shapes/CanvasShapeModel.ts";
import { encodeShape } from "../shapes/encodeShape.ts";
import { SHAPE_TYPES } from "../shapes/shapeTypes.ts";
import { ScreenshotTemplate } from "./ScreenshotTemplate.ts";

const shape: JsonCodec<CanvasShapeModel> = { decode: CanvasShapeModel.decode, encode: encodeShape };

const ROW = storedRecord("ScreenshotRow", {
  id: required("id", string),
  label: required("l", string),
  templates: required("tp", listOf(ScreenshotTemplate)),
  templateWidth: required("tw", number),
  templateHeight: required("th", number),
  backgroundColor: BACKGROUND.backgroundColor,
  defaultDeviceBodyColorData: withFallback(
    "ddbc",
    nested(CodableColor),
    CanvasShapeModel.defaultDeviceBodyColor,
  ),
  defaultDeviceCategory: nullable("ddc", oneOf(DEVICE_CATEGORIES)),
  backgroundStyle: BACKGROUND.backgroundStyle,
  gradientConfig: BACKGROUND.gradientConfig,
  /** Paint a gradient or picture once across all screenshots. */
  spanBackgroundAcrossRow: withDefault("span", boolean, false),
  backgroundImageConfig: BACKGROUND.backgroundImageConfig,
  backgroundBlur: BACKGROUND.backgroundBlur,
  defaultDeviceFrameId: optional("ddfi", string),
  hiddenShapeTypes: withDefault("hst", someOf(SHAPE_TYPES), [], (types) => types.length === 0),
  showBorders: withDefault("sb", boolean, true),
  /** The shapes in drawing order, the first at the back. */
  shapes: withFallback("s", listOf(shape), []),
  isLabelManuallySet: withDefault("lm", boolean, false),
  isCollapsed: withDefault("col", boolean, false),
  excludeFromAppStoreConnect: withDefault("exasc", boolean, false),
});

/** Equally sized screenshots side by side, with one list of shapes. */
export interface ScreenshotRow extends RecordOf<typeof ROW.fields> {}

const { decode, encode }: JsonCodec<ScreenshotRow> = ROW;

/** What paints the background of one screenshot: a slice of a fill, from `left`. */
export interface BackgroundFill {
  readonly fill: BackgroundFields;
  /** The width over which the fill is laid. */
  readonly width: number;
  readonly left: number;
  readonly blur: number;
}

export interface MarqueeTarget {
  readonly id: string;
  readonly bounds: Bounds;
}

/** A shape with more than this share of its width on other screenshots spans them. */
const TEMPLATE_SPAN_THRESHOLD = 1 / 3;

export const ScreenshotRow = {
  make: ROW.make,
  decode,
  encode,
  displayLabel,
  width,
  size,
  templateOriginX,
  templateCenterX,
  templateCenter,
  templateIndexAt,
  owningTemplateIndex,
  shapeTemplateOriginX,
  spansMultipleTemplates,
  shapesContained,
  fromFirstToLast,
  svgMaxDimension,
  clipColumn,

  activeShapes,
  editableShapes,
  visibleShapes,
  backgroundFill,
  isSpanningBackground,
  hasBackgroundImageOverride,

  hitShape,
  contains,
  marqueeTargets,
  idsIntersecting,

  filtering,
  areFrontmost,
  areBackmost,
};

function displayLabel(row: ScreenshotRow): string {
  return row.label || "Untitled Row";
}

function width(row: ScreenshotRow): number {
  return row.templateWidth * row.templates.length;
}

/** The size of all its screenshots together. */
function size(row: ScreenshotRow): Size {
  return { width: width(row), height: row.templateHeight };
}

function templateOriginX(row: ScreenshotRow, index: number): number {
  return index * row.templateWidth;
}

function templateCenterX(row: ScreenshotRow, index: number): number {
  return templateOriginX(row, index) + row.templateWidth / 2;
}

/** Where a new shape of the screenshot goes. */
function templateCenter(row: ScreenshotRow, index: number): Point {
  return { x: templateCenterX(row, index), y: row.templateHeight / 2 };
}

function templateIndexAt(row: ScreenshotRow, x: number): number {
  const last = Math.max(0, row.templates.length - 1);
  return clamp(Math.floor(x / row.templateWidth), 0, last);
}

/** A shape belongs to the screenshot under the centre of its unrotated frame. */
function owningTemplateIndex(row: ScreenshotRow, shape: CanvasShapeModel): number {
  return templateIndexAt(row, shape.x + shape.width / 2);
}

function shapeTemplateOriginX(row: ScreenshotRow, shape: CanvasShapeModel): number {
  return templateOriginX(row, owningTemplateIndex(row, shape));
}

/** What bleeds past either end of the row covers no other screenshot. */
function spansMultipleTemplates(row: ScreenshotRow, shape: CanvasShapeModel): boolean {
  if (shape.clipToTemplate === true || shape.width <= 0) return false;
  const left = shapeTemplateOriginX(row, shape);
  const right = left + row.templateWidth;
  const spill =
    Math.max(0, left - Math.max(shape.x, 0)) +
    Math.max(0, Math.min(shape.x + shape.width, width(row)) - right);
  return spill / shape.width > TEMPLATE_SPAN_THRESHOLD;
}

/** The shapes, hidden types included, that go when the screenshot goes. */
function shapesContained(row: ScreenshotRow, index: number): CanvasShapeModel[] {
  return row.shapes.filter(
    (shape) => owningTemplateIndex(row, shape) === index && !spansMultipleTemplates(row, shape),
  );
}

/** The shapes of the row screenshot by screenshot, those of one in drawing order. */
function fromFirstToLast(
  row: ScreenshotRow,
  shapes: readonly CanvasShapeModel[],
): CanvasShapeModel[] {
  const place = (shape: CanvasShapeModel) => owningTemplateIndex(row, shape);
  return shapes.toSorted((a, b) => place(a) - place(b));
}

/** The longest side of newly inserted artwork. */
function svgMaxDimension(row: ScreenshotRow): number {
  return 0.4 * Math.min(row.templateWidth, row.templateHeight);
}

/** The screenshot to which a clipping shape is cut. */
function clipColumn(row: ScreenshotRow, shape: CanvasShapeModel): Rect | undefined {
  if (shape.clipToTemplate !== true) return undefined;
  const { templateWidth, templateHeight } = row;
  const x = shapeTemplateOriginX(row, shape);
  return { x, y: 0, width: templateWidth, height: templateHeight };
}

/** The shapes of the types that the row shows; the very same list when it hides none. */
function activeShapes(row: ScreenshotRow): readonly CanvasShapeModel[] {
  return row.hiddenShapeTypes.length === 0
    ? row.shapes
    : row.shapes.filter((shape) => !row.hiddenShapeTypes.includes(shape.type));
}

/** What can't be seen can't be selected either: nothing of a collapsed row, and no hidden types. */
function editableShapes(row: ScreenshotRow): readonly CanvasShapeModel[] {
  return row.isCollapsed ? [] : activeShapes(row);
}

/** The active shapes that the screenshot draws. */
function visibleShapes(row: ScreenshotRow, index: number): CanvasShapeModel[] {
  const left = templateOriginX(row, index);
  const right = left + row.templateWidth;
  return activeShapes(row).filter((shape) => {
    if (shape.clipToTemplate === true) return owningTemplateIndex(row, shape) === index;
    const { minX, maxX } = CanvasShapeModel.visualAABB(shape);
    return maxX > left && minX < right;
  });
}

function backgroundFill(row: ScreenshotRow, index: number): BackgroundFill {
  const template = row.templates[index];
  if (template?.overrideBackground) {
    return { fill: template, width: row.templateWidth, left: 0, blur: template.backgroundBlur };
  }
  return isSpanningBackground(row)
    ? { fill: row, width: width(row), left: templateOriginX(row, index), blur: row.backgroundBlur }
    : { fill: row, width: row.templateWidth, left: 0, blur: row.backgroundBlur };
}

/** A colour looks the same either way, so it never counts as spanning. */
function isSpanningBackground(row: ScreenshotRow): boolean {
  return row.spanBackgroundAcrossRow && row.backgroundStyle !== "color";
}

/** Whether the language paints a background picture of its own anywhere in the row. */
function hasBackgroundImageOverride(row: ScreenshotRow, localeCode?: string): boolean {
  const overriding = row.templates.filter((template) => template.overrideBackground);
  return [row, ...overriding].some(
    (background) =>
      background.backgroundStyle === "image" &&
      BackgroundImageConfig.drawsOwnImage(background.backgroundImageConfig, localeCode),
  );
}

/**
 * The frontmost candidate under the point, locked ones included. Candidates are the active shapes
 * in drawing order, as the shown language has them.
 */
function hitShape(
  row: ScreenshotRow,
  point: Point,
  candidates: readonly CanvasShapeModel[],
): CanvasShapeModel | undefined {
  return candidates.findLast((shape) => contains(row, shape, point));
}

function contains(row: ScreenshotRow, shape: CanvasShapeModel, point: Point): boolean {
  return CanvasHitTesting.contains(point, shape, shape.rotation, clipColumn(row, shape));
}

/** What a marquee can sweep up: the unlocked candidates, as far as their screenshots show them. */
function marqueeTargets(
  row: ScreenshotRow,
  candidates: readonly CanvasShapeModel[],
): MarqueeTarget[] {
  return candidates
    .filter((shape) => shape.isLocked !== true)
    .map((shape) => ({ id: shape.id, bounds: shownBounds(row, shape) }))
    .filter(({ bounds }) => bounds.minX <= bounds.maxX && bounds.minY <= bounds.maxY);
}

function shownBounds(row: ScreenshotRow, shape: CanvasShapeModel): Bounds {
  const box = CanvasShapeModel.aabb(shape);
  const column = clipColumn(row, shape);
  if (!column) return box;
  return {
    minX: Math.max(box.minX, column.x),
    minY: Math.max(box.minY, column.y),
    maxX: Math.min(box.maxX, column.x + column.width),
    maxY: Math.min(box.maxY, column.y + column.height),
  };
}

function idsIntersecting(targets: readonly MarqueeTarget[], area: Bounds): Set<string> {
  const touched = targets.filter(({ bounds }) => Bounds.overlaps(bounds, area));
  return new Set(touched.map(({ id }) => id));
}

/** The row without some screenshots, its shapes unchanged; nothing when no screenshot remains. */
function filtering(
  row: ScreenshotRow,
  excludedIds: ReadonlySet<string>,
): ScreenshotRow | undefined {
  const templates = row.templates.filter((template) => !excludedIds.has(template.id));
  if (templates.length === row.templates.length) return row;
  return templates.length === 0 ? undefined : { ...row, templates };
}

function areFrontmost(row: ScreenshotRow, ids: ReadonlySet<string>): boolean {
  return ids.size > 0 && row.shapes.slice(-ids.size).every((shape) => ids.has(shape.id));
}

function areBackmost(row: ScreenshotRow, ids: ReadonlySet<string>): boolean {
  return ids.size > 0 && row.shapes.slice(0, ids.size).every((shape) => ids.has(shape.id));
}
