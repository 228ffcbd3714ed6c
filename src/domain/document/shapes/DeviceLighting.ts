import { isUnset } from "#domain/core/deepEqual.ts";
import type { JsonValue, Stored } from "#domain/core/json.ts";
import { JsonObject } from "#domain/core/JsonObject.ts";

export interface DeviceLighting extends Stored {
  readonly ambientIntensity?: number;
  readonly keyIntensity?: number;
  readonly rimIntensity?: number;
}

const DEFAULT_AMBIENT_INTENSITY = 1800;
const DEFAULT_KEY_INTENSITY = 1600;
const DEFAULT_RIM_INTENSITY = 900;

export const DeviceLighting = {
  /** What the editor offers; stored values may lie outside. */
  AMBIENT_INTENSITY_RANGE: { min: 0, max: 2000 },
  KEY_INTENSITY_RANGE: { min: 0, max: 4000 },
  RIM_INTENSITY_RANGE: { min: 0, max: 2500 },
  decode,
  isEmpty: isUnset,
  resolvedAmbientIntensity,
  resolvedKeyIntensity,
  resolvedRimIntensity,
};

function decode(value: JsonValue): DeviceLighting {
  const object = new JsonObject(value, "DeviceLighting");
  return object.withUnknownKeys({
    ambientIntensity: object.optNumber("ai"),
    keyIntensity: object.optNumber("ki"),
    rimIntensity: object.optNumber("ri"),
  });
}

function resolvedAmbientIntensity(lighting: DeviceLighting): number {
  return lighting.ambientIntensity ?? DEFAULT_AMBIENT_INTENSITY;
}

function resolvedKeyIntensity(lighting: DeviceLighting): number {
  return lighting.keyIntensity ?? DEFAULT_KEY_INTENSITY;
}

function resolvedRimIntensity(lighting: DeviceLighting): number {
  return lighting.rimIntensity ?? DEFAULT_RIM_INTENSITY;
}
