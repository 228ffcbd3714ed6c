/*
 * Reads the finish of a device's body from its stored form and supplies a glossy one where none is
 * stored.
 */
import { isUnset } from "../core/deepEqual.ts";
import type { JsonValue } from "../core/json.ts";
import { JsonObject } from "../core/JsonObject.ts";
import { DEVICE_BODY_FINISHES } from "./records.ts";
import type * as records from "./records.ts";

export type DeviceBodyMaterial = records.DeviceBodyMaterial;

const DEFAULT_FINISH: records.DeviceBodyFinish = "glossy";

export const DeviceBodyMaterial = { DEFAULT_FINISH, decode, isEmpty: isUnset, resolvedFinish };

function decode(value: JsonValue): DeviceBodyMaterial {
  const object = new JsonObject(value, "DeviceBodyMaterial");
  // An absent finish stays absent here; `resolvedFinish` alone puts in the default, so reading
  // doesn't turn it into a stored choice.
  return object.withUnknownKeys({ finish: object.optEnum("fn", DEVICE_BODY_FINISHES) });
}

function resolvedFinish(material: DeviceBodyMaterial): records.DeviceBodyFinish {
  return material.finish ?? DEFAULT_FINISH;
}
