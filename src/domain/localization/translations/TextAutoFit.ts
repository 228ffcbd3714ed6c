import { LocaleState } from "#domain/document/LocaleState.ts";
import type { ShapeLocaleOverride, TextAutoFitContribution } from "#domain/document/LocaleState.ts";
import { ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";
import { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import type { MeasureText } from "#domain/text/MeasureText.ts";
import { LocaleService } from "../LocaleService.ts";
import { upwardShare, verticalRoom, type VerticalRoom } from "./roomToGrow.ts";

export interface TextAutoFitResult {
  readonly contribution: TextAutoFitContribution;
  /** 1 when the font was not shrunk. */
  readonly fontScale: number;
  /** Lines are lost still, or a word is parted. */
  readonly stillOverflows: boolean;
}

const UNCHANGED: TextAutoFitResult = {
  contribution: { offsetY: 0, addedHeight: 0 },
  fontScale: 1,
  stillOverflows: false,
};

/**
 * Fits a translation that overflows the box laid out for the base text, with the least visible
 * change: a mildly smaller font, else a taller box in this language, else a much smaller font.
 */
export const TextAutoFit = {
  unchanged: UNCHANGED,
  fit,
  fitTranslation,
  action,
};

const MINIMUM_SHRINK_SCALE = 0.5;

/** A headline smaller than this stands out against the same one in the other languages. */
const PREFERRED_MINIMUM_SCALE = 0.8;

const SCALE_SEARCH_STEPS = 8;
const HEIGHT_SEARCH_STEPS = 14;
const LEAST_ROOM_TO_GROW = 1;

/** The drawing shrinks the text by itself, or the language stores a smaller font size. */
type ShrinkMethod = "shrinkToFit" | "localeFontSize";

interface ScaleFit {
  readonly scale: number;
  readonly fits: boolean;
}

interface Growth {
  readonly addedHeight: number;
  readonly offsetY: number;
  /** The text fits the grown box without shrinking past the preferred scale. */
  readonly isEnough: boolean;
}

const NO_GROWTH: Growth = { addedHeight: 0, offsetY: 0, isEnough: false };

/** Infinite where words are parted that a smaller font keeps whole: no box is high enough then. */
type TextHeight = (shape: CanvasShapeModel, fontScale?: number) => number;

type FitsBox = (fontScale: number, height: number) => boolean;

/** The state must hold no fit of this box in the language. */
function fit(
  shape: CanvasShapeModel,
  localeCode: string,
  row: ScreenshotRow,
  state: LocaleState,
  measureText: MeasureText,
): TextAutoFitResult {
  if (shape.type !== "text") return UNCHANGED;
  const box = LocaleService.drawnShape(shape, localeCode, state);
  if (!box.text || box.width <= 0 || box.height <= 0) return UNCHANGED;
  const full = measureText(box);
  if (full.height <= box.height && full.partedWords === 0) return UNCHANGED;

  const method = shrinkMethod(shape, box, LocaleState.override(state, localeCode, shape.id));
  const least = method ? measureText(box, MINIMUM_SHRINK_SCALE) : full;
  const textHeight: TextHeight = (text, fontScale) => {
    const { height, partedWords } = measureText(text, fontScale);
    return partedWords > least.partedWords ? Infinity : height;
  };
  const others = ScreenshotRow.activeShapes(row)
    .filter(({ id }) => id !== shape.id)
    .map((other) => LocaleService.resolveShape(other, localeCode, state));
  const staysParted = least.partedWords > 0;
  // A taller box would only hold more pieces of such a word.
  const growsBelow = staysParted ? MINIMUM_SHRINK_SCALE : PREFERRED_MINIMUM_SCALE;
  const result = fitBox(box, verticalRoom(box, others, row), method, textHeight, growsBelow);
  return staysParted ? { ...result, stillOverflows: true } : result;
}

function fitBox(
  box: CanvasShapeModel,
  room: VerticalRoom,
  method: ShrinkMethod | undefined,
  textHeight: TextHeight,
  growsBelow: number,
): TextAutoFitResult {
  const fits = measuredOnce(box, textHeight);
  if (fits(1, box.height)) return UNCHANGED;

  const wholeWords = largestFittingScale(fits, Number.MAX_VALUE);
  const preferredScale = Math.min(growsBelow, wholeWords.scale);
  if (method && fits(preferredScale, box.height)) {
    const mildFit = largestFittingScale(fits, box.height);
    if (mildFit.scale >= preferredScale) {
      return finish(box, NO_GROWTH, method, mildFit, textHeight);
    }
  }

  const growth = growthOf(box, room, fits, method ? preferredScale : 1);
  const height = box.height + growth.addedHeight;
  const floor = growth.isEnough ? preferredScale : MINIMUM_SHRINK_SCALE;
  const grownFit = method
    ? largestFittingScale(fits, height, floor)
    : { scale: 1, fits: fits(1, height) };
  return finish(box, growth, method, grownFit, textHeight);
}

/** Measuring is what costs, and the searches ask for one scale at many heights. */
function measuredOnce(box: CanvasShapeModel, textHeight: TextHeight): FitsBox {
  const heights = new Map<number, number>();
  return (fontScale, height) => {
    const known = heights.get(fontScale) ?? textHeight(box, fontScale);
    heights.set(fontScale, known);
    return known <= height;
  };
}

function shrinkMethod(
  base: CanvasShapeModel,
  box: CanvasShapeModel,
  override: ShapeLocaleOverride | undefined,
): ShrinkMethod | undefined {
  if (base.shrinkToFit) return "shrinkToFit";
  const hasOwnSizes = box.richText !== undefined || override?.fontSize !== undefined;
  return hasOwnSizes ? undefined : "localeFontSize";
}

/** Grows the box into the free space, no more than the text needs. A turned box never grows. */
function growthOf(
  box: CanvasShapeModel,
  room: VerticalRoom,
  fits: FitsBox,
  fontScale: number,
): Growth {
  if (box.rotation !== 0) return NO_GROWTH;
  const available = room.above + room.below;
  if (available < LEAST_ROOM_TO_GROW) return NO_GROWTH;

  const needed = minimumFittingHeight(fits, fontScale, box.height, box.height + available);
  const addedHeight =
    needed === undefined ? available : Math.min(available, Math.ceil(needed - box.height));
  const up = upwardShare(addedHeight, box.textVerticalAlign ?? "center", room);
  return { addedHeight, offsetY: 0 - up, isEnough: needed !== undefined };
}

function largestFittingScale(
  fits: FitsBox,
  height: number,
  floor = MINIMUM_SHRINK_SCALE,
): ScaleFit {
  if (fits(1, height)) return { scale: 1, fits: true };
  if (!fits(floor, height)) return { scale: floor, fits: false };
  let [low, high] = [floor, 1];
  for (let step = 0; step < SCALE_SEARCH_STEPS; step++) {
    const middle = (low + high) / 2;
    if (fits(middle, height)) low = middle;
    else high = middle;
  }
  return { scale: low, fits: true };
}

/** None when the text doesn't fit the tallest box either. */
function minimumFittingHeight(
  fits: FitsBox,
  scale: number,
  least: number,
  most: number,
): number | undefined {
  if (!fits(scale, most)) return undefined;
  let [low, high] = [least, most];
  for (let step = 0; step < HEIGHT_SEARCH_STEPS; step++) {
    const middle = (low + high) / 2;
    if (fits(scale, middle)) high = middle;
    else low = middle;
  }
  return high;
}

function finish(
  box: CanvasShapeModel,
  { addedHeight, offsetY }: Growth,
  method: ShrinkMethod | undefined,
  { scale, fits }: ScaleFit,
  textHeight: TextHeight,
): TextAutoFitResult {
  const contribution = { offsetY, addedHeight };
  if (method !== "localeFontSize" || scale === 1) {
    return { contribution, fontScale: scale, stillOverflows: !fits };
  }

  const baseSize = CanvasShapeModel.resolvedFontSize(box);
  const height = box.height + addedHeight;
  const fitsAt = (fontSize: number) => textHeight({ ...box, fontSize }) <= height;
  const smallest = Math.ceil(baseSize * MINIMUM_SHRINK_SCALE);
  const fontSize = largestFittingSize(smallest, Math.floor(baseSize * scale), fitsAt);
  return {
    contribution: { ...contribution, fontSize: fontSize ?? smallest },
    fontScale: (fontSize ?? smallest) / baseSize,
    stillOverflows: fontSize === undefined,
  };
}

/** The largest whole size of the range at which the text fits; none when not even the smallest does. */
function largestFittingSize(
  smallest: number,
  largest: number,
  fitsAt: (fontSize: number) => boolean,
): number | undefined {
  // The largest comes from a scale that fits, and mostly fits too: only spacing isn't scaled here.
  if (largest >= smallest && fitsAt(largest)) return largest;
  if (!fitsAt(smallest)) return undefined;
  let [low, high] = [smallest, Math.max(smallest, largest)];
  while (low < high) {
    const middle = Math.floor((low + high + 1) / 2);
    if (fitsAt(middle)) low = middle;
    else high = middle - 1;
  }
  return low;
}

/** The entry with a fit on top of what it changes, recorded so that it can be taken back. */
function addingAutoFit(
  override: ShapeLocaleOverride,
  contribution: TextAutoFitContribution,
): ShapeLocaleOverride {
  const { offsetY, addedHeight, fontSize } = contribution;
  const isEmpty = offsetY === 0 && addedHeight === 0 && fontSize === undefined;
  return {
    ...override,
    ...(offsetY !== 0 && { offsetY: (override.offsetY ?? 0) + offsetY }),
    ...(addedHeight !== 0 && { offsetHeight: (override.offsetHeight ?? 0) + addedHeight }),
    ...(fontSize !== undefined && { fontSize }),
    autoFit: isEmpty ? undefined : contribution,
  };
}

/** Fits every box that shows the string, each one seeing those fitted before it as they are now. */
function fitTranslation(
  rows: readonly ScreenshotRow[],
  state: LocaleState,
  textKey: string,
  localeCode: string,
  measureText: MeasureText,
): { readonly state: LocaleState; readonly results: ReadonlyMap<string, TextAutoFitResult> } {
  const results = new Map<string, TextAutoFitResult>();
  if (!LocaleService.hasTextContent(LocaleState.override(state, localeCode, textKey))) {
    return { state, results };
  }
  let fitted = state;
  for (const row of rows) {
    for (const shape of row.shapes) {
      if (shape.type !== "text" || LocaleService.textTranslationKey(shape) !== textKey) continue;
      const result = fit(shape, localeCode, row, fitted, measureText);
      results.set(shape.id, result);
      const override = LocaleState.override(fitted, localeCode, shape.id) ?? {};
      const entry = addingAutoFit(override, result.contribution);
      fitted = LocaleService.setShapeOverride(fitted, localeCode, shape.id, entry);
    }
  }
  return { state: fitted, results };
}

/** What the fit did, in the words of the agent tools. */
function action({
  contribution,
  fontScale,
}: TextAutoFitResult): "grow_and_shrink" | "grow" | "shrink" | "none" {
  const grew = contribution.addedHeight > 0;
  const shrank = fontScale < 1;
  if (grew && shrank) return "grow_and_shrink";
  if (grew) return "grow";
  return shrank ? "shrink" : "none";
}
