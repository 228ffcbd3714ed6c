import type { Point, Rect } from "../core/geometry.ts";
import { clamp } from "../core/numbers.ts";
import { ScreenshotRow } from "../document/rows/ScreenshotRow.ts";
import { CanvasShapeModel } from "../document/shapes/CanvasShapeModel.ts";
import type { MeasureTextHeight } from "../text/MeasureTextHeight.ts";
import { verticalOffset } from "../text/verticalOffset.ts";
import { seenSize } from "./edits/deviceFactor.ts";
import { isOnBadge } from "./isBadge.ts";
import { ShapeFactories } from "./ShapeFactories.ts";

/** The size of a subtitle, and of a headline that has no room in the larger one. */
const SMALL = 0.55;

/**
 * The first text of a screenshot is its headline, and further ones are subtitles, as close below it as there is room.
 * So the same steps give a row's screenshots the same, whatever their headlines say and whatever lies in a corner.
 */
export function textInFreeRoom(
  row: ScreenshotRow,
  center: Point,
  textHeight: MeasureTextHeight,
): CanvasShapeModel | undefined {
  const index = ScreenshotRow.templateIndexAt(row, center.x);
  const screenshot = { x: ScreenshotRow.templateOriginX(row, index), width: row.templateWidth };
  const shapes = ScreenshotRow.visibleShapes(row, index);
  const texts = shapes.filter(({ type }) => type === "text");
  const pictures = shapes
    .filter((shape) => shape.type !== "text" && !isGround(row, shape))
    .map((shape) => CanvasShapeModel.withSize(shape, seenSize(shape)))
    .filter((shape) => overlap(shape, screenshot));
  const devices = pictures.filter(({ type }) => type === "device");

  const make = ({ x, width }: Column, scale: number, filled: number) => {
    const style = { width: filled * width, scale };
    return ShapeFactories.defaultText(row, { x: x + width / 2, y: 0 }, textHeight, style);
  };
  // Wide enough for a single line in most screenshots.
  const subtitle = (column: Column) => make(column, SMALL, 0.92);
  const headline = texts
    .filter((text) => isIn(screenshot, text) && !isOnBadge(row, text))
    .filter((text) => sizeOf(text) >= sizeOf(subtitle(screenshot)))
    .toSorted((a, b) => sizeOf(b) - sizeOf(a))[0];

  const beside = columnsBeside(devices.length > 0 ? devices : pictures, row, screenshot);
  const columns = [...beside, screenshot].filter((column) => !headline || isIn(column, headline));
  const candidates = headline
    ? columns.map(subtitle)
    : [1, SMALL].flatMap((scale) => columns.map((column) => make(column, scale, 0.85)));

  const words = texts.map((text) => wordsOf(text, textHeight(text)));
  const twoLines = texts.map((text) => {
    const least = textHeight({ ...text, text: "\n", richText: undefined });
    return wordsOf(text, Math.max(textHeight(text), least));
  });
  const height = row.templateHeight;
  return (
    // One line counts as two, unless that leaves no room. Then decorations give way, and devices at last.
    firstWithRoom(candidates, [...twoLines, ...pictures], height, headline) ??
    firstWithRoom(candidates, [...words, ...pictures], height, headline) ??
    firstWithRoom(candidates, [...words, ...devices], height, headline) ??
    firstWithRoom(candidates, texts, height)
  );
}

const sizeOf = CanvasShapeModel.resolvedFontSize;

/** What reaches from side to side: a shape, or room for one. */
type Column = Pick<Rect, "x" | "width">;

const overlap = (a: Column, b: Column) => a.x < b.x + b.width && a.x + a.width > b.x;

const middleOf = ({ x, width }: Column) => ({ x: x + 0.4 * width, width: 0.2 * width });

/** Whether the shape doesn't only reach in from beside. */
const isIn = (column: Column, shape: Column) =>
  overlap(middleOf(column), shape) || overlap(column, middleOf(shape));

/** Cards and backdrops lie under the words. */
function isGround(row: ScreenshotRow, { type, width, height }: CanvasShapeModel): boolean {
  if (type === "device" || width < 0.6 * row.templateWidth) return false;
  return type === "rectangle" || height >= 0.6 * row.templateHeight;
}

/** In a wide screenshot, words stand beside its pictures: on the left, if there is room. */
function columnsBeside(
  pictures: readonly CanvasShapeModel[],
  { templateWidth, templateHeight }: ScreenshotRow,
  { x, width }: Column,
): readonly Column[] {
  if (pictures.length === 0 || templateWidth < templateHeight) return [];
  const left = Math.min(...pictures.map((shape) => shape.x));
  const right = Math.max(...pictures.map((shape) => shape.x + shape.width));
  return [
    { x, width: left - x },
    { x: right, width: x + width - right },
  ].filter((column) => column.width > 0.35 * width);
}

/** The part of the text's box that its words usually fill, if they are so high. */
function wordsOf(text: CanvasShapeModel, wordsHeight: number): CanvasShapeModel {
  if (text.rotation !== 0) return CanvasShapeModel.withSize(text, seenSize(text));
  const height = text.shrinkToFit ? text.height : wordsHeight;
  const y = text.y + verticalOffset(text.height, height, text.textVerticalAlign);
  return { ...text, x: text.x + 0.1 * text.width, width: 0.8 * text.width, y, height };
}

/** The first of the texts for which the others leave room, and there. */
function firstWithRoom(
  texts: readonly CanvasShapeModel[],
  others: readonly CanvasShapeModel[],
  height: number,
  headline?: CanvasShapeModel,
): CanvasShapeModel | undefined {
  // A headline may need all the room above a phone.
  const margin = headline ? height / 100 : 0;
  for (const text of texts) {
    // Its lines may come a little close to the others.
    const close = text.height / 5;
    for (const { top, bottom } of roomsBetween(others, text, height, headline)) {
      if (bottom - top < text.height - close) continue;
      const middle = (top + bottom - text.height) / 2;
      const inside = clamp(middle, margin, height - margin - text.height);
      return { ...text, y: clamp(inside, top - close, bottom + close - text.height) };
    }
  }
  return undefined;
}

interface Room {
  readonly top: number;
  readonly bottom: number;
}

/** Above and below the others, from the top; with a headline close to it, first below it, then above. */
function roomsBetween(
  others: readonly CanvasShapeModel[],
  text: CanvasShapeModel,
  height: number,
  headline?: CanvasShapeModel,
): readonly Room[] {
  const hasDevice = others.some(({ type }) => type === "device");
  // Beside a device, only what decorates the middle is in the way.
  const isAside = ({ type }: CanvasShapeModel) => hasDevice && type !== "device" && type !== "text";
  const there = others
    .filter((shape) => overlap(shape, isAside(shape) ? middleOf(text) : text))
    .toSorted((a, b) => a.y - b.y);
  const rooms = [...there.map(({ y }) => y), height].map((bottom, index) => ({
    top: Math.max(0, ...there.slice(0, index).map((shape) => shape.y + shape.height)),
    bottom,
  }));
  if (!headline) return rooms;

  const reach = 2 * text.height;
  const afterHeadline = there.findIndex(({ id }) => id === headline.id) + 1;
  return [
    ...rooms
      .slice(afterHeadline)
      .map(({ top, bottom }) => ({ top, bottom: Math.min(bottom, top + reach) })),
    ...rooms
      .slice(0, afterHeadline)
      .toReversed()
      .map(({ top, bottom }) => ({ top: Math.max(top, bottom - reach), bottom })),
  ];
}
