/*
 * Converts colours between RGB and HSV. `of` drops the opacity, so `color` takes it as a separate
 * argument.
 */
import { CodableColor } from "./CodableColor.ts";

/** Hue in degrees, below 360; saturation and value from 0 to 1. */
export interface Hsv {
  readonly hue: number;
  readonly saturation: number;
  readonly value: number;
}

export const Hsv = { of, color };

function of({ red, green, blue }: CodableColor): Hsv {
  const max = Math.max(red, green, blue);
  const delta = max - Math.min(red, green, blue);
  const sector = () => {
    // A grey has no hue and reads as 0, so its former hue is lost.
    if (delta === 0) return 0;
    // This is negative when blue exceeds green: (1, 0, 0.5) gives -0.5, which ends as hue 330.
    if (max === red) return (green - blue) / delta;
    if (max === green) return (blue - red) / delta + 2;
    return (red - green) / delta + 4;
  };
  return {
    hue: (60 * sector() + 360) % 360,
    saturation: max === 0 ? 0 : delta / max,
    value: max,
  };
}

function color({ hue, saturation, value }: Hsv, opacity: number): CodableColor {
  // The offset shifts the same curve for each channel. For full green, hue 120, red gets `k` 1 and
  // drops to 0, while green gets `k` 5 and keeps the value.
  const channel = (offset: number) => {
    const k = (offset + hue / 60) % 6;
    return value - value * saturation * Math.max(0, Math.min(k, 4 - k, 1));
  };
  return CodableColor.make(channel(5), channel(3), channel(1), opacity);
}
