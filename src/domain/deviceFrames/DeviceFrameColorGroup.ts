/*
 * Finds the chip colour for a frame colour by its display name. The name is lower-cased and looked
 * up in a fixed table, so callers must handle undefined for names that the table lacks.
 */
import { CodableColor } from "../document/fills/CodableColor.ts";
import type { DeviceFrame } from "./DeviceFrame.ts";

export interface DeviceFrameColorGroup {
  readonly id: string;
  readonly name: string;
  readonly frames: readonly DeviceFrame[];
}

/** One colour of a device model. */
export const DeviceFrameColorGroup = { swatch };

/**
 * Keys must be lower case and keep their spaces, because swatch changes nothing but the case:
 * "Mist Blue" finds "mist blue". Watch names such as "Black Ocean Band Black" have no entry and
 * give undefined.
 */
const SWATCHES: ReadonlyMap<string, CodableColor> = new Map([
  ["black", CodableColor.make(0.13, 0.13, 0.15)],
  ["white", CodableColor.make(0.95, 0.96, 0.97)],
  ["lavender", CodableColor.make(0.72, 0.67, 0.88)],
  ["mist blue", CodableColor.make(0.66, 0.78, 0.89)],
  ["sage", CodableColor.make(0.68, 0.74, 0.62)],
  ["cosmic orange", CodableColor.make(0.78, 0.47, 0.28)],
  ["deep blue", CodableColor.make(0.24, 0.34, 0.56)],
  ["silver", CodableColor.make(0.82, 0.84, 0.87)],
  ["cloud white", CodableColor.make(0.94, 0.95, 0.94)],
  ["light gold", CodableColor.make(0.86, 0.79, 0.64)],
  ["sky blue", CodableColor.make(0.55, 0.75, 0.93)],
  ["space black", CodableColor.make(0.18, 0.19, 0.21)],
  ["midnight", CodableColor.make(0.13, 0.16, 0.24)],
  ["space gray", CodableColor.make(0.39, 0.42, 0.45)],
  ["burgundy", CodableColor.make(0.48, 0.22, 0.26)],
  ["glacier", CodableColor.make(0.78, 0.83, 0.89)],
  ["night sky", CodableColor.make(0.2, 0.25, 0.31)],
  ["star white", CodableColor.make(0.93, 0.93, 0.91)],
]);

/** The colour of the chip that offers the frame colour; none where the name tells no colour. */
function swatch(colorGroup: DeviceFrameColorGroup): CodableColor | undefined {
  return SWATCHES.get(colorGroup.name.toLowerCase());
}
