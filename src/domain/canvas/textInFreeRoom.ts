import type { Point, Rect } from "../core/geometry.ts";
import { clamp } from "../core/numbers.ts";
import { ScreenshotRow } from "../document/rows/ScreenshotRow.ts";
import { CanvasShapeModel } from "../document/shapes/CanvasShapeModel.ts";
import type { MeasureTextHeight } from "../text/MeasureTextHeight.ts";
import { verticalOffset } from "../text/verticalOffset.ts";
import { seenSize } from "./edits/deviceFactor.ts";
import { isBadge } from "./isBadge.ts";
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
  const { templateWidth: width, templateHeight: height } = row;
  const index = ScreenshotRow.templateIndexAt(row, center.x);
  const screenshot = { x: ScreenshotRow.templateOriginX(row, index), y: 0, width, height };
  const { texts, devices, decorations } = shapesIn(row, index, screenshot);

  const make = ({ from, to }: Span, scale: number, filled: number) => {
    const style = { width: filled * (to - from), scale };
    return ShapeFactories.defaultText(row, { x: (from + to) / 2, y: 0 }, textHeight, style);
  };
  const whole = across(screenshot);
  // Wide enough for a single line in most screenshots.
  const subtitle = (column: Span) => make(column, SMALL, 0.92);
  const columns = [...columnsBeside([...devices, ...decorations], screenshot), whole];
  const subtitles = columns.map(subtitle);
  // A headline that had to be as small has a narrower box.
  const isSubtitle = (text: CanvasShapeModel) =>
    subtitles.some(
      (made) => sizeOf(made) === sizeOf(text) && Math.abs(made.width - text.width) < 1,
    );
  const headline = texts
    .filter((text) => isIn(whole, across(text)) && sizeOf(text) >= sizeOf(subtitle(whole)))
    .filter((text) => !isSubtitle(text))
    .toSorted((a, b) => sizeOf(b) - sizeOf(a))[0];
  const candidates = headline
    ? columns
        .filter((column) => column === whole || overlap(column, middleOf(across(headline))))
        .map(subtitle)
    : [1, SMALL].flatMap((scale) => columns.map((column) => make(column, scale, 0.85)));

  const words = texts.map((text) => wordsOf(text, textHeight(text)));
  const twoLines = texts.map((text) => {
    const two = textHeight({ ...text, text: "\n", richText: undefined });
    return wordsOf(text, Math.max(textHeight(text), Math.min(two, text.height)));
  });
  const inTheWay = (text: CanvasShapeModel) =>
    // Beside a device, only what decorates the middle.
    decorations.filter((shape) =>
      overlap(across(shape), devices.length > 0 ? middleOf(across(text)) : across(text)),
    );
  const place = (
    others: (text: CanvasShapeModel) => readonly CanvasShapeModel[],
    above?: CanvasShapeModel,
  ) =>
    candidates
      .map((text) => inRoomBetween(others(text), text, height, above))
      .find((text) => text !== undefined);
  return (
    // One line counts as two, unless that leaves no room. Then decorations give way, and devices at last.
    place((text) => [...twoLines, ...devices, ...inTheWay(text)], headline) ??
    place((text) => [...words, ...devices, ...inTheWay(text)], headline) ??
    place(() => [...words, ...devices], headline) ??
    place(() => texts)
  );
}

const sizeOf = CanvasShapeModel.resolvedFontSize;

/** What one sees in the screenshot. Words on badges decorate it, as the badges do. */
function shapesIn(row: ScreenshotRow, index: number, screenshot: Rect) {
  const shapes = ScreenshotRow.visibleShapes(row, index)
    .map((shape) => CanvasShapeModel.withSize(shape, seenSize(shape)))
    .filter((shape) => overlap(across(shape), across(screenshot)));
  const badges = shapes.filter((shape) => isBadge(row, shape));
  // A headline is wider than the words of any button, also where it lies on a band.
  const isHeadlineWide = ({ width }: CanvasShapeModel) => width > 0.8 * screenshot.width;
  const texts = shapes.filter(
    (shape) =>
      shape.type === "text" &&
      (isHeadlineWide(shape) || !badges.some((badge) => isOn(badge, shape))),
  );
  const devices = shapes.filter(({ type }) => type === "device");
  const decorations = shapes.filter(
    (shape) => !texts.includes(shape) && !devices.includes(shape) && !isGround(shape, screenshot),
  );
  return { texts, devices, decorations };
}

/** Cards and backdrops lie under the words. */
function isGround({ type, width, height }: CanvasShapeModel, screenshot: Rect): boolean {
  if (type === "text" || width < 0.6 * screenshot.width) return false;
  return type === "rectangle" || type === "circle" || height >= 0.6 * screenshot.height;
}

/** From side to side, or from top to bottom. */
interface Span {
  readonly from: number;
  readonly to: number;
}

const across = ({ x, width }: Rect): Span => ({ from: x, to: x + width });
const down = ({ y, height }: Rect): Span => ({ from: y, to: y + height });
const overlap = (a: Span, b: Span) => a.from < b.to && a.to > b.from;
const middleOf = ({ from, to }: Span): Span => ({
  from: 0.6 * from + 0.4 * to,
  to: 0.4 * from + 0.6 * to,
});

/** Whether the shape doesn't only reach in from the next screenshot. */
const isIn = (screenshot: Span, shape: Span) =>
  overlap(middleOf(screenshot), shape) || overlap(screenshot, middleOf(shape));

/** Whether the text lies on the badge, and not only the badge behind a part of the text. */
const isOn = (badge: Rect, text: Rect) =>
  text.width <= badge.width &&
  overlap(across(badge), middleOf(across(text))) &&
  overlap(down(badge), middleOf(down(text)));

/** What the others leave free. */
function gapsBetween(others: readonly Span[], whole: Span): readonly Span[] {
  const sorted = others.toSorted((a, b) => a.from - b.from);
  return [...sorted.map(({ from }) => from), whole.to].map((to, index) => ({
    from: Math.max(whole.from, ...sorted.slice(0, index).map((span) => span.to)),
    to: Math.min(to, whole.to),
  }));
}

/** In a wide screenshot, words stand beside what is at half its height: on the left, if there is room. */
function columnsBeside(shapes: readonly CanvasShapeModel[], screenshot: Rect): readonly Span[] {
  if (screenshot.width < screenshot.height) return [];
  const halfway = shapes.filter((shape) => overlap(down(shape), middleOf(down(screenshot))));
  return gapsBetween(halfway.map(across), across(screenshot)).filter(
    ({ from, to }) => to - from > 0.35 * screenshot.width,
  );
}

/** The part of the text's box that its words usually fill, if they are so high. */
function wordsOf(text: CanvasShapeModel, wordsHeight: number): CanvasShapeModel {
  if (text.rotation !== 0) return text;
  const height = text.shrinkToFit ? text.height : wordsHeight;
  const y = text.y + verticalOffset(text.height, height, text.textVerticalAlign);
  return { ...text, x: text.x + 0.1 * text.width, width: 0.8 * text.width, y, height };
}

/** The text where the others leave room for it: close to the headline, rather below than above, or from the top. */
function inRoomBetween(
  others: readonly CanvasShapeModel[],
  text: CanvasShapeModel,
  height: number,
  headline?: CanvasShapeModel,
): CanvasShapeModel | undefined {
  const there = others.filter((shape) => overlap(across(shape), across(text)));
  const rooms = gapsBetween(there.map(down), { from: 0, to: height });
  const words = there.find(({ id }) => id === headline?.id);
  const near = words ? nearest(rooms, down(words), 2 * text.height) : rooms;
  // Its lines may come a little close to the others.
  const close = text.height / 5;
  const room = near.find(({ from, to }) => to - from >= text.height - close);
  if (!room) return undefined;

  // A headline may need all the room above a phone.
  const margin = headline ? height / 100 : 0;
  const middle = (room.from + room.to - text.height) / 2;
  const inside = clamp(middle, margin, height - margin - text.height);
  return { ...text, y: clamp(inside, room.from - close, room.to + close - text.height) };
}

/** The rooms as far as they are near the headline: those below it, then those above. */
function nearest(rooms: readonly Span[], headline: Span, reach: number): readonly Span[] {
  const below = rooms.filter(({ from }) => from >= headline.to);
  const above = rooms.filter(({ to }) => to <= headline.from).toReversed();
  return [
    ...below.map(({ from, to }) => ({ from, to: Math.min(to, from + reach) })),
    ...above.map(({ from, to }) => ({ from: Math.max(from, to - reach), to })),
  ];
}
