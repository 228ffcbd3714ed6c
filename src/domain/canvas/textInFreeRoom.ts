import type { Point } from "../core/geometry.ts";
import { ScreenshotRow } from "../document/rows/ScreenshotRow.ts";
import { CanvasShapeModel } from "../document/shapes/CanvasShapeModel.ts";
import type { MeasureTextHeight } from "../text/MeasureTextHeight.ts";
import { verticalOffset } from "../text/verticalOffset.ts";
import { seenSize } from "./edits/deviceFactor.ts";
import { ShapeFactories } from "./ShapeFactories.ts";

/** A headline takes the larger size where it has room. */
const SCALES = [1, 0.55];
/** The part of its room's width that it takes. */
const FILLED = 0.85;
/** What it leaves free to the screenshot's edge above or below other texts, by the height; less if need be. */
const MARGIN = 0.02;
const LEAST_MARGIN = 0.01;
/** How far a decoration reaches into a line without being in its way, by the screenshot's width. */
const TOUCHED = 0.12;

/**
 * A headline in the screenshot's free room, if it has any. Where nothing is wholly free, decorations give way
 * first, then devices.
 */
export function textInFreeRoom(
  row: ScreenshotRow,
  center: Point,
  textHeight: MeasureTextHeight,
): CanvasShapeModel | undefined {
  const index = ScreenshotRow.templateIndexAt(row, center.x);
  const shapes = ScreenshotRow.visibleShapes(row, index).map((shape) => asSeen(shape, textHeight));
  const texts = shapes.filter(({ type }) => type === "text");
  const devices = shapes.filter(({ type }) => type === "device");
  const decorations = shapes.filter((shape) => isDecoration(row, shape));
  const inTheWay = decorations.map((shape) => {
    const width = shape.width - 2 * TOUCHED * row.templateWidth;
    return CanvasShapeModel.withSize(shape, { width, height: shape.height });
  });

  const make = ({ x, ...style }: Style) =>
    ShapeFactories.defaultText(row, { x, y: center.y }, textHeight, style);
  const width = FILLED * row.templateWidth;
  const headlines = [
    ...columnsBeside([...devices, ...decorations], row, index),
    ...SCALES.map((scale) => ({ x: center.x, width, scale })),
  ].map(make);
  const height = row.templateHeight;
  return (
    firstWithRoom(headlines, [...texts, ...devices, ...inTheWay], height, MARGIN) ??
    firstWithRoom(headlines, [...texts, ...devices], height, MARGIN) ??
    firstWithRoom(headlines, [...texts, ...devices], height, LEAST_MARGIN) ??
    firstWithRoom([make({ x: center.x })], texts, height, 0)
  );
}

/** The box that one sees: that of the words themselves, and across where something lies on its side. */
function asSeen(shape: CanvasShapeModel, textHeight: MeasureTextHeight): CanvasShapeModel {
  if (shape.type !== "text" || shape.shrinkToFit || shape.rotation !== 0) {
    return CanvasShapeModel.withSize(shape, seenSize(shape));
  }
  const height = textHeight(shape);
  const y = shape.y + verticalOffset(shape.height, height, shape.textVerticalAlign);
  return { ...shape, y, height };
}

/** Cards and large pictures are none, as they lie under everything else, nor are wide lines and shadows. */
function isDecoration(row: ScreenshotRow, shape: CanvasShapeModel): boolean {
  if (shape.type === "text" || shape.type === "device") return false;
  const width = shape.width / row.templateWidth;
  const height = shape.height / row.templateHeight;
  const isCard = shape.type === "rectangle" || shape.type === "circle";
  return width < 0.6 || (!isCard && height > 0.1 && height < 0.6);
}

interface Style {
  /** The middle. */
  readonly x: number;
  readonly width?: number;
  readonly scale?: number;
}

/** In a wide screenshot, words stand beside the others, first where there is more room. */
function columnsBeside(
  others: readonly CanvasShapeModel[],
  row: ScreenshotRow,
  index: number,
): readonly Style[] {
  if (others.length === 0 || row.templateWidth < row.templateHeight) return [];
  const left = ScreenshotRow.templateOriginX(row, index);
  const rooms = [
    { from: left, to: Math.min(...others.map(({ x }) => x)) },
    { from: Math.max(...others.map(({ x, width }) => x + width)), to: left + row.templateWidth },
  ];
  return rooms
    .map(({ from, to }) => ({ x: (from + to) / 2, width: FILLED * (to - from) }))
    .filter(({ width }) => width > 0.3 * row.templateWidth)
    .toSorted((a, b) => b.width - a.width);
}

/** The first of the texts for which the others leave room, and there. */
function firstWithRoom(
  texts: readonly CanvasShapeModel[],
  others: readonly CanvasShapeModel[],
  height: number,
  margin: number,
): CanvasShapeModel | undefined {
  for (const text of texts) {
    for (const { top, bottom } of roomsBetween(others, text, height, margin * height)) {
      const free = bottom - top - text.height;
      // Its lines may come close to the others, but not to the edge. A single one has a third of blank below.
      if (free > -Math.max(0.2 * text.height, text.fontSize! / 3)) {
        return { ...text, y: Math.min(top + Math.max(0, free / 2), height - text.height) };
      }
    }
  }
  return undefined;
}

interface Room {
  readonly top: number;
  readonly bottom: number;
}

/** Above and below the others: first right above a device, then from the last text down, then from there up. */
function roomsBetween(
  others: readonly CanvasShapeModel[],
  text: CanvasShapeModel,
  height: number,
  margin: number,
): readonly Room[] {
  const there = others
    .filter(({ x, width }) => x < text.x + text.width && x + width > text.x)
    .toSorted((a, b) => a.y - b.y);
  const end = there.at(-1)?.type === "text" ? height * (1 - LEAST_MARGIN) : height;
  const rooms = [...there.map(({ y }) => y), end].map((bottom, index) => ({
    top: Math.max(0, ...there.slice(0, index).map((shape) => shape.y + shape.height)),
    bottom,
  }));
  const device = there.findIndex(({ type }) => type === "device");
  const afterTexts = there.findLastIndex(({ type }) => type === "text") + 1;
  return [
    ...rooms.slice(device, device + 1),
    ...rooms.slice(afterTexts),
    ...rooms
      .slice(0, afterTexts)
      .toReversed()
      .map(({ top, bottom }) => ({ top: Math.max(top, margin), bottom })),
  ];
}
