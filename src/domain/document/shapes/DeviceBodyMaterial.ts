import { isUnset } from "#domain/core/deepEqual.ts";
import { oneOf, optional } from "#domain/core/JsonFields.ts";
import type { JsonCodec, RecordOf } from "#domain/core/JsonFields.ts";
import { storedRecord } from "#domain/core/storedRecord.ts";

export const DEVICE_BODY_FINISHES = ["matte", "glossy"] as const;
export type DeviceBodyFinish = (typeof DEVICE_BODY_FINISHES)[number];

const RECORD = storedRecord("DeviceBodyMaterial", {
  finish: optional("fn", oneOf(DEVICE_BODY_FINISHES)),
});

export interface DeviceBodyMaterial extends RecordOf<typeof RECORD.fields> {}

const { decode, encode }: JsonCodec<DeviceBodyMaterial> = RECORD;

const DEFAULT_FINISH: DeviceBodyFinish = "glossy";

export const DeviceBodyMaterial = {
  DEFAULT_FINISH,
  decode,
  encode,
  isEmpty: isUnset,
  resolvedFinish,
};

function resolvedFinish(material: DeviceBodyMaterial): DeviceBodyFinish {
  return material.finish ?? DEFAULT_FINISH;
}
