import { isUnset } from "#domain/core/deepEqual.ts";
import type { JsonValue, Stored } from "#domain/core/json.ts";
import { JsonObject } from "#domain/core/JsonObject.ts";

export const DEVICE_BODY_FINISHES = ["matte", "glossy"] as const;
export type DeviceBodyFinish = (typeof DEVICE_BODY_FINISHES)[number];

export interface DeviceBodyMaterial extends Stored {
  readonly finish?: DeviceBodyFinish;
}

const DEFAULT_FINISH: DeviceBodyFinish = "glossy";

export const DeviceBodyMaterial = { DEFAULT_FINISH, decode, isEmpty: isUnset, resolvedFinish };

function decode(value: JsonValue): DeviceBodyMaterial {
  const object = new JsonObject(value, "DeviceBodyMaterial");
  return object.withUnknownKeys({ finish: object.optEnum("fn", DEVICE_BODY_FINISHES) });
}

function resolvedFinish(material: DeviceBodyMaterial): DeviceBodyFinish {
  return material.finish ?? DEFAULT_FINISH;
}
