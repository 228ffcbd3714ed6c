/*
 * Builds the list of ready-made gradients from compact rows of numbers. `preset` turns each row
 * into a stop with a new id, once, while the module loads. `GradientConfig.withPreset` later
 * copies a preset's stops and angle into a gradient.
 */
import { newId } from "#domain/core/newId.ts";
import { CodableColor } from "./CodableColor.ts";
import { GradientConfig } from "./GradientConfig.ts";
import type { GradientPreset } from "./GradientConfig.ts";

/**
 * Colours have no opacity here; `preset` passes just the three channels on.
 */
type StopRow = readonly [location: number, red: number, green: number, blue: number];

/** The stop ids stay fixed while the application runs: a preset applied twice changes nothing. */
export const GRADIENT_PRESETS: readonly GradientPreset[] = [
  preset("Ocean", 135, [0, 0.4, 0.49, 0.92], [1, 0.46, 0.29, 0.64]),
  preset("Sunset", 135, [0, 0.94, 0.58, 0.98], [1, 0.96, 0.34, 0.42]),
  preset("Peach", 135, [0, 0.96, 0.83, 0.4], [1, 0.99, 0.63, 0.52]),
  preset("Mint", 135, [0, 0.63, 0.77, 0.99], [1, 0.76, 0.91, 0.98]),
  preset("Berry", 135, [0, 0.63, 0.55, 0.82], [1, 0.98, 0.76, 0.92]),
  preset("Flame", 135, [0, 0.97, 0.21, 0], [1, 0.98, 0.83, 0.14]),
  preset("Sky", 135, [0, 0.54, 0.97, 1], [1, 0.4, 0.65, 1]),
  preset("Forest", 135, [0, 0.07, 0.6, 0.56], [1, 0.22, 0.94, 0.49]),
  preset("Night", 135, [0, 0.06, 0.13, 0.15], [1, 0.17, 0.33, 0.39]),
  preset("Rose", 135, [0, 0.93, 0.61, 0.65], [1, 1, 0.87, 0.88]),
  preset("Indigo", 135, [0, 0.26, 0.22, 0.79], [1, 0.39, 0.4, 0.95]),
  preset("Emerald", 135, [0, 0.02, 0.59, 0.41], [1, 0.2, 0.83, 0.6]),
  preset(
    "Rainbow",
    90,
    [0, 1, 0.2, 0.2],
    [0.25, 1, 0.8, 0.2],
    [0.5, 0.2, 0.9, 0.4],
    [0.75, 0.3, 0.5, 1],
    [1, 0.7, 0.3, 0.9],
  ),
  preset(
    "Aurora",
    0,
    [0, 0.05, 0.1, 0.3],
    [0.4, 0.1, 0.6, 0.5],
    [0.7, 0.4, 0.9, 0.6],
    [1, 0.9, 0.95, 0.8],
  ),
  preset(
    "Warm Sunset",
    0,
    [0, 0.15, 0.05, 0.3],
    [0.4, 0.8, 0.2, 0.4],
    [0.75, 1, 0.6, 0.2],
    [1, 1, 0.9, 0.5],
  ),
  preset("Deep Sea", 180, [0, 0, 0.05, 0.15], [0.5, 0, 0.2, 0.5], [1, 0.2, 0.7, 0.8]),
];

function preset(label: string, angle: number, ...rows: readonly StopRow[]): GradientPreset {
  // The first number is split off as the location and the rest become the channels: [0.4, 0.1,
  // 0.6, 0.5] is a stop at 0.4 with red 0.1, green 0.6 and blue 0.5. Nothing sorts the rows, so
  // they must be listed in ascending order.
  const stops = rows.map(([location, ...channels]) => ({
    id: newId(),
    colorData: CodableColor.make(...channels),
    location,
  }));
  // `make` supplies the type and centre, while its own stops and angle are overwritten.
  return { label, config: { ...GradientConfig.make(), stops, angle } };
}
