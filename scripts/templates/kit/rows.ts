import type { DeviceCategory } from "#domain/deviceFrames/DeviceCategory.ts";
import type { BackgroundFields } from "#domain/document/fills/BackgroundFields.ts";
import { BackgroundImageConfig } from "#domain/document/fills/BackgroundImageConfig.ts";
import { CodableColor } from "#domain/document/fills/CodableColor.ts";
import { GradientConfig } from "#domain/document/fills/GradientConfig.ts";
import { presetLabel } from "#domain/document/rows/DisplayCategory.ts";
import { paintFields, type Hex, type Paint } from "./fills.ts";
import type { ShapeDesign } from "./shapes.ts";

export interface RowDesign {
  /** The name of the size when absent. */
  readonly label?: string;
  readonly width: number;
  readonly height: number;
  readonly count: number;
  readonly background: Paint;
  /** Paint the background once over all screenshots. */
  readonly spans?: boolean;
  readonly blur?: number;
  /** Backgrounds of single screenshots, by position. */
  readonly grounds?: Readonly<Record<number, Paint>>;
  /** What new screenshots of the row begin with. */
  readonly device: DeviceCategory;
  readonly frame?: string;
  /** The colour of devices without a frame of the catalog; black when absent. */
  readonly body?: Hex;
  readonly shapes: readonly ShapeDesign[];
}

export const PHONE = { width: 1320, height: 2868, device: "iphone" } as const;
export const TABLET = { width: 2064, height: 2752, device: "ipadPro13" } as const;
export const ANDROID = { width: 1080, height: 2160, device: "android" } as const;
export const DESKTOP = { width: 2880, height: 1800, device: "macbook" } as const;

export function rowLabel({ label, width, height }: RowDesign): string {
  return label ?? presetLabel(width, height);
}

export function backgroundFields(paint: Paint, blur = 0): BackgroundFields {
  const { style, color, gradient, picture } = paintFields(paint);
  return {
    backgroundColor: style === "image" ? CodableColor.white : color,
    backgroundStyle: style,
    gradientConfig: gradient ?? GradientConfig.make(),
    backgroundImageConfig: picture ?? BackgroundImageConfig.make(),
    backgroundBlur: blur,
  };
}
