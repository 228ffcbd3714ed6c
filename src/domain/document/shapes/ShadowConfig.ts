import { isUnset } from "#domain/core/deepEqual.ts";
import { boolean, nested, number, optional } from "#domain/core/JsonFields.ts";
import type { JsonCodec, RecordOf } from "#domain/core/JsonFields.ts";
import { storedRecord } from "#domain/core/storedRecord.ts";
import { clamp } from "#domain/core/numbers.ts";
import { CodableColor } from "../fills/CodableColor.ts";

const RECORD = storedRecord("ShadowConfig", {
  enabled: optional("en", boolean),
  colorData: optional("c", nested(CodableColor)),
  /** The standard deviation of the blur, in row units. */
  radius: optional("r", number),
  offsetX: optional("ox", number),
  offsetY: optional("oy", number),
  opacity: optional("op", number),
});

export interface ShadowConfig extends RecordOf<typeof RECORD.fields> {}

const { decode, encode }: JsonCodec<ShadowConfig> = RECORD;

const DEFAULT_RADIUS = 40;
const DEFAULT_OFFSET_X = 0;
const DEFAULT_OFFSET_Y = 30;
const DEFAULT_OPACITY = 0.3;
const RADIUS_RANGE = { min: 0, max: 150 };
/** A blur spreads paint over three of its standard deviations. */
const REACH_PER_RADIUS = 3;

export const SHADOW_PRESETS = [
  { name: "soft", radius: 24, offsetY: 16, opacity: 0.18 },
  { name: "medium", radius: DEFAULT_RADIUS, offsetY: DEFAULT_OFFSET_Y, opacity: DEFAULT_OPACITY },
  { name: "strong", radius: 70, offsetY: 50, opacity: 0.45 },
] as const;
export type ShadowPresetName = (typeof SHADOW_PRESETS)[number]["name"];

export const ShadowConfig = {
  /** Holds wherever a shadow is used; the other two are what the editor offers. */
  RADIUS_RANGE,
  REACH_PER_RADIUS,
  OFFSET_RANGE: { min: -100, max: 100 },
  OPACITY_RANGE: { min: 0, max: 1 },
  decode,
  encode,
  isEmpty: isUnset,
  isActive,
  resolvedColor,
  resolvedRadius,
  resolvedOffsetX,
  resolvedOffsetY,
  resolvedOpacity,
  withPreset,
  matchingPreset,
};

function isActive(shadow: ShadowConfig | undefined): shadow is ShadowConfig {
  return shadow?.enabled === true;
}

function resolvedColor(shadow: ShadowConfig): CodableColor {
  return shadow.colorData ?? CodableColor.black;
}

function resolvedRadius(shadow: ShadowConfig): number {
  return clamp(shadow.radius ?? DEFAULT_RADIUS, RADIUS_RANGE.min, RADIUS_RANGE.max);
}

function resolvedOffsetX(shadow: ShadowConfig): number {
  return shadow.offsetX ?? DEFAULT_OFFSET_X;
}

function resolvedOffsetY(shadow: ShadowConfig): number {
  return shadow.offsetY ?? DEFAULT_OFFSET_Y;
}

function resolvedOpacity(shadow: ShadowConfig): number {
  return shadow.opacity ?? DEFAULT_OPACITY;
}

/** The shadow switched on with the preset's values, in its own colour. */
function withPreset(shadow: ShadowConfig, name: ShadowPresetName): ShadowConfig {
  const { radius, offsetY, opacity } = SHADOW_PRESETS.find((preset) => preset.name === name)!;
  const colorData = resolvedColor(shadow);
  return { ...shadow, enabled: true, colorData, radius, offsetX: 0, offsetY, opacity };
}

function matchingPreset(shadow: ShadowConfig): ShadowPresetName | undefined {
  const isNear = (a: number, b: number) => Math.abs(a - b) < 0.001;
  return SHADOW_PRESETS.find(
    (preset) =>
      isNear(resolvedOffsetX(shadow), 0) &&
      isNear(resolvedRadius(shadow), preset.radius) &&
      isNear(resolvedOffsetY(shadow), preset.offsetY) &&
      isNear(resolvedOpacity(shadow), preset.opacity),
  )?.name;
}
