import { clamp, roundedHalfAway } from "../core/numbers.ts";
import { parseInteger } from "../core/typedNumbers.ts";
import type { CodableColor } from "../document/fills/CodableColor.ts";
import { Fill } from "../document/fills/Fill.ts";
import { CanvasShapeModel } from "../document/shapes/CanvasShapeModel.ts";
import { TYPESETTING_FIELDS } from "../document/shapes/shapeFields.ts";
import { FONT_WEIGHTS } from "../fonts/FontWeight.ts";
import type { FontWeight } from "../fonts/FontWeight.ts";
import {
  defaultTextBackgroundColor,
  hasTextBackground,
  hasTextBackgroundOutline,
  matchingTextBackgroundPreset,
  TEXT_BACKGROUND_PRESETS,
  withTextBackground,
  withTextBackgroundOutline,
  withTextBackgroundPreset,
} from "./textBackground.ts";

const FONT_SIZE_RANGE = { min: 8, max: 400 };

/** The factor of the font's own line height that a shape stores; shown in percent. */
const LINE_HEIGHT_RANGE = { min: 0.5, max: 2 };

const REGULAR_WEIGHT = 400;

interface FontWeightOption {
  readonly value: number;
  /** English in every interface language. */
  readonly label: string;
}

const WEIGHT_LABELS: Readonly<Record<FontWeight, string>> = {
  300: "Light",
  400: "Regular",
  500: "Medium",
  700: "Bold",
};

const WEIGHTS: readonly FontWeightOption[] = FONT_WEIGHTS.map((value) => ({
  value,
  label: WEIGHT_LABELS[value],
}));

const TEXT_STYLE_KEYS = [...TYPESETTING_FIELDS, "colorData", "opacity"] as const;

/** A copied look: what the shape doesn't set is cleared where the look is pasted. */
export type CopiedTextStyle = Pick<CanvasShapeModel, (typeof TEXT_STYLE_KEYS)[number]>;

/** How the text controls read and write a text shape. Typed text that doesn't parse is no value. */
export const TextProperties = {
  FONT_SIZE_PRESETS: [
    8, 10, 12, 14, 16, 18, 20, 24, 28, 32, 36, 40, 48, 56, 64, 72, 80, 96, 128, 144, 192, 256,
  ],
  FONT_SIZE_RANGE,
  /** Percent of the font's own line height. */
  LINE_HEIGHT_PRESETS: [50, 60, 70, 80, 90, 100, 110, 120, 130, 140, 150, 175, 200],
  LINE_HEIGHT_RANGE,
  LETTER_SPACING_RANGE: { min: -5, max: 30 },
  WEIGHTS,
  REGULAR_WEIGHT,
  TEXT_STYLE_KEYS,
  parseFontSize,
  clampLineHeightMultiple,
  parseLineHeight,
  lineHeightPercent,
  withLineHeight,
  weightLabel,
  weightOptions,
  summary,
  style: styleOf,
  withStyle,
  displayedColor,
  withSolidColor,

  TEXT_BACKGROUND_INSET_RANGE: { min: 0, max: 100 },
  TEXT_BACKGROUND_PRESETS,
  defaultTextBackgroundColor,
  hasTextBackground,
  withTextBackground,
  hasTextBackgroundOutline,
  withTextBackgroundOutline,
  withTextBackgroundPreset,
  matchingTextBackgroundPreset,
};

function parseFontSize(text: string): number | undefined {
  const size = parseInteger(text);
  return size === undefined ? undefined : clamp(size, FONT_SIZE_RANGE.min, FONT_SIZE_RANGE.max);
}

function clampLineHeightMultiple(multiple: number): number {
  return clamp(multiple, LINE_HEIGHT_RANGE.min, LINE_HEIGHT_RANGE.max);
}

/** The multiple of a percentage. */
function parseLineHeight(text: string): number | undefined {
  const percent = parseInteger(text);
  return percent === undefined ? undefined : clampLineHeightMultiple(percent / 100);
}

/** An older shape's extra spacing counts from the line height that its font has by itself. */
function lineHeightPercent(shape: CanvasShapeModel, naturalLineHeight: number): number {
  const { lineHeightMultiple, lineSpacing = 0 } = shape;
  const spaced = naturalLineHeight > 0 ? (naturalLineHeight + lineSpacing) / naturalLineHeight : 1;
  return roundedHalfAway(100 * clampLineHeightMultiple(lineHeightMultiple ?? spaced));
}

function withLineHeight(shape: CanvasShapeModel, multiple: number): CanvasShapeModel {
  return { ...shape, lineHeightMultiple: multiple, lineSpacing: undefined };
}

function weightLabel(weight: number): string {
  return WEIGHTS.find(({ value }) => value === weight)?.label ?? "Regular";
}

/** The four weights, and the shape's own where it is another. */
function weightOptions(weight: number): readonly FontWeightOption[] {
  return WEIGHTS.some(({ value }) => value === weight)
    ? WEIGHTS
    : [...WEIGHTS, { value: weight, label: String(weight) }];
}

function summary(shape: CanvasShapeModel): string {
  const size = Math.trunc(CanvasShapeModel.resolvedFontSize(shape));
  return `${shape.fontName || "System"} ${size} ${weightLabel(shape.fontWeight ?? REGULAR_WEIGHT)}`;
}

function styleOf(shape: CanvasShapeModel): CopiedTextStyle {
  return Object.fromEntries(TEXT_STYLE_KEYS.map((key) => [key, shape[key]])) as CopiedTextStyle;
}

/** Drops the runs, whose own styles would hide the pasted one. */
function withStyle(shape: CanvasShapeModel, style: CopiedTextStyle): CanvasShapeModel {
  return { ...shape, ...style, richText: undefined };
}

/** A gradient hides the text colour: its first stop stands for it. */
function displayedColor(shape: CanvasShapeModel): CodableColor {
  const stops = shape.fillGradientConfig?.stops ?? [];
  if (CanvasShapeModel.resolvedFillStyle(shape) === "color" || stops.length === 0) {
    return shape.colorData;
  }
  return stops.reduce((first, stop) => (stop.location < first.location ? stop : first)).colorData;
}

/** The gradient's settings stay stored. */
function withSolidColor(shape: CanvasShapeModel, color: CodableColor): CanvasShapeModel {
  return Fill.ontoShape(shape, { style: "color", color });
}
