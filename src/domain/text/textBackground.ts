/** The plate behind a text: a filled rectangle with an outline of its own. */
import { ColorPalette } from "../document/ColorPalette.ts";
import { CodableColor } from "../document/fills/CodableColor.ts";
import { CanvasShapeModel } from "../document/shapes/CanvasShapeModel.ts";

/**
 * The fields that together make up a plate. NO_PLATE, plateOf and isSamePlate each go through them
 * all, so a field added here belongs there too, or its old value outlives a change of plate.
 */
type PlateFields = Pick<
  CanvasShapeModel,
  | "textBackgroundColorData"
  | "textBackgroundPadding"
  | "textBackgroundCornerRadius"
  | "textBackgroundOutlineColorData"
  | "textBackgroundOutlineWidth"
  | "textBackgroundOpacity"
>;

/**
 * The keys are written out as undefined because a spread overwrites only with keys that are
 * present: an empty object would leave the shape's old plate standing.
 */
const NO_PLATE: PlateFields = {
  textBackgroundColorData: undefined,
  textBackgroundPadding: undefined,
  textBackgroundCornerRadius: undefined,
  textBackgroundOutlineColorData: undefined,
  textBackgroundOutlineWidth: undefined,
  textBackgroundOpacity: undefined,
};

export interface TextBackgroundPreset {
  /** English, translated where it is shown. */
  readonly name: string;
  readonly color: CodableColor;
  readonly padding: number;
  readonly cornerRadius: number;
  readonly outlineColor?: CodableColor;
  readonly outlineWidth?: number;
}

const { black, white } = CodableColor;

export const defaultTextBackgroundColor = black;

/**
 * Solid and Outline share padding 16 and radius 8 and are told apart by colour and outline. Of two
 * presets with equal fields, matching would only find the first.
 */
export const TEXT_BACKGROUND_PRESETS: readonly TextBackgroundPreset[] = [
  { name: "Solid", color: black, padding: 16, cornerRadius: 8 },
  { name: "Pill", color: black, padding: 20, cornerRadius: 100 },
  {
    name: "Outline",
    color: white,
    padding: 16,
    cornerRadius: 8,
    outlineColor: black,
    outlineWidth: 4,
  },
  { name: "Highlight", color: CodableColor.make(1, 0.8, 0, 0.4), padding: 6, cornerRadius: 4 },
];

export function hasTextBackground(shape: CanvasShapeModel): boolean {
  // The fill colour alone decides: a shape with just a padding or an outline set counts as having
  // no plate.
  return shape.textBackgroundColorData !== undefined;
}

export function withTextBackground(shape: CanvasShapeModel, on: boolean): CanvasShapeModel {
  // Later spreads win: the old plate is cleared first, outline and opacity included, then
  // switching on adds a black one with padding and radius 0. When off, spreading false adds
  // nothing.
  return {
    ...shape,
    ...NO_PLATE,
    ...(on && {
      textBackgroundColorData: defaultTextBackgroundColor,
      textBackgroundPadding: 0,
      textBackgroundCornerRadius: 0,
    }),
  };
}

export function hasTextBackgroundOutline(shape: CanvasShapeModel): boolean {
  return (shape.textBackgroundOutlineWidth ?? 0) > 0;
}

export function withTextBackgroundOutline(shape: CanvasShapeModel, on: boolean): CanvasShapeModel {
  // The fill stays as it is, so switching the outline on doesn't make hasTextBackground true.
  return {
    ...shape,
    textBackgroundOutlineColorData: on ? CanvasShapeModel.defaultOutlineColor : undefined,
    textBackgroundOutlineWidth: on ? CanvasShapeModel.DEFAULT_OUTLINE_WIDTH : undefined,
  };
}

export function withTextBackgroundPreset(
  shape: CanvasShapeModel,
  preset: TextBackgroundPreset,
): CanvasShapeModel {
  // Going from Outline to Solid also drops the width of 4, since plateOf carries missing outline
  // fields as undefined.
  return { ...shape, ...plateOf(preset) };
}

function plateOf(preset: TextBackgroundPreset): PlateFields {
  return {
    textBackgroundColorData: preset.color,
    textBackgroundPadding: preset.padding,
    textBackgroundCornerRadius: preset.cornerRadius,
    textBackgroundOutlineColorData: preset.outlineColor,
    textBackgroundOutlineWidth: preset.outlineWidth,
    textBackgroundOpacity: undefined,
  };
}

/** The preset that would change nothing of the shape's plate. */
export function matchingTextBackgroundPreset(
  shape: CanvasShapeModel,
): TextBackgroundPreset | undefined {
  // A plate just switched on has padding 0 and matches none, nor does one with an opacity set, as
  // plateOf leaves that undefined.
  return TEXT_BACKGROUND_PRESETS.find((preset) => isSamePlate(shape, plateOf(preset)));
}

function isSamePlate(a: PlateFields, b: PlateFields): boolean {
  return (
    isSameColor(a.textBackgroundColorData, b.textBackgroundColorData) &&
    isSameColor(a.textBackgroundOutlineColorData, b.textBackgroundOutlineColorData) &&
    a.textBackgroundPadding === b.textBackgroundPadding &&
    a.textBackgroundCornerRadius === b.textBackgroundCornerRadius &&
    a.textBackgroundOutlineWidth === b.textBackgroundOutlineWidth &&
    a.textBackgroundOpacity === b.textBackgroundOpacity
  );
}

function isSameColor(a: CodableColor | undefined, b: CodableColor | undefined): boolean {
  return a && b ? ColorPalette.sameColor(a, b) : a === b;
}
