import type { BackgroundImageConfig } from "./BackgroundImageConfig.ts";
import type { CodableColor } from "./CodableColor.ts";
import type { GradientConfig } from "./GradientConfig.ts";

export const BACKGROUND_STYLES = ["color", "gradient", "image"] as const;
export type BackgroundStyle = (typeof BACKGROUND_STYLES)[number];

/** A background's fill as it is kept: the settings of every style, the one that shows named. */
export interface BackgroundPaint {
  readonly backgroundColor: CodableColor;
  readonly backgroundStyle: BackgroundStyle;
  readonly gradientConfig: GradientConfig;
  readonly backgroundImageConfig: BackgroundImageConfig;
}

/** What paints the background of a row or of one screenshot. */
export interface BackgroundFields extends BackgroundPaint {
  /** The standard deviation of a blur over the painted background, in row units. */
  readonly backgroundBlur: number;
}
