import { isUnset } from "#domain/core/deepEqual.ts";
import { number, optional } from "#domain/core/JsonFields.ts";
import type { JsonCodec, RecordOf } from "#domain/core/JsonFields.ts";
import { storedRecord } from "#domain/core/storedRecord.ts";

const RECORD = storedRecord("DeviceLighting", {
  ambientIntensity: optional("ai", number),
  keyIntensity: optional("ki", number),
  rimIntensity: optional("ri", number),
});

export interface DeviceLighting extends RecordOf<typeof RECORD.fields> {}

const { decode, encode }: JsonCodec<DeviceLighting> = RECORD;

const DEFAULT_AMBIENT_INTENSITY = 1800;
const DEFAULT_KEY_INTENSITY = 1600;
const DEFAULT_RIM_INTENSITY = 900;

export const DeviceLighting = {
  /** What the editor offers; stored values may lie outside. */
  AMBIENT_INTENSITY_RANGE: { min: 0, max: 2000 },
  KEY_INTENSITY_RANGE: { min: 0, max: 4000 },
  RIM_INTENSITY_RANGE: { min: 0, max: 2500 },
  decode,
  encode,
  isEmpty: isUnset,
  resolvedAmbientIntensity,
  resolvedKeyIntensity,
  resolvedRimIntensity,
};

function resolvedAmbientIntensity(lighting: DeviceLighting): number {
  return lighting.ambientIntensity ?? DEFAULT_AMBIENT_INTENSITY;
}

function resolvedKeyIntensity(lighting: DeviceLighting): number {
  return lighting.keyIntensity ?? DEFAULT_KEY_INTENSITY;
}

function resolvedRimIntensity(lighting: DeviceLighting): number {
  return lighting.rimIntensity ?? DEFAULT_RIM_INTENSITY;
}
