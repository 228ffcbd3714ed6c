import { nested, number, oneOf, required, withDefault } from "#domain/core/JsonFields.ts";
import type { RecordOf } from "#domain/core/JsonFields.ts";
import { BackgroundImageConfig } from "./BackgroundImageConfig.ts";
import { CodableColor } from "./CodableColor.ts";
import { GradientConfig } from "./GradientConfig.ts";

export const BACKGROUND_STYLES = ["color", "gradient", "image"] as const;
export type BackgroundStyle = (typeof BACKGROUND_STYLES)[number];

const PAINT = {
  backgroundColor: required("bgc", nested(CodableColor)),
  backgroundStyle: withDefault("bgs", oneOf(BACKGROUND_STYLES), "color"),
  gradientConfig: withDefault(
    "gc",
    nested(GradientConfig),
    GradientConfig.make,
    GradientConfig.isVisuallyDefault,
  ),
  backgroundImageConfig: withDefault(
    "bgic",
    nested(BackgroundImageConfig),
    BackgroundImageConfig.make,
    BackgroundImageConfig.isDefault,
  ),
};

export const BACKGROUND = {
  ...PAINT,
  /** The standard deviation of a blur over the painted background, in row units. */
  backgroundBlur: withDefault("bgbl", number, 0),
};

/** A background's fill as it is kept: the settings of every style, the one that shows named. */
export interface BackgroundPaint extends RecordOf<typeof PAINT> {}

/** What paints the background of a row or of one screenshot. */
export interface BackgroundFields extends RecordOf<typeof BACKGROUND> {}
