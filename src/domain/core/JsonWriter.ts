import { unknownKeysOf } from "./json.ts";
import type { JsonRecord, JsonValue, Stored } from "./json.ts";
import { sorted, sortedRecord } from "./jsonText.ts";
import { StringMap } from "./StringMap.ts";

/**
 * Builds one stored object, leaving out what its record doesn't need. Writers list the keys in the
 * order of the file, which spares sorting them.
 */
export class JsonWriter {
  readonly #object = StringMap.empty<JsonValue>();

  set(key: string, value: JsonValue): this {
    this.#object[key] = value;
    return this;
  }

  opt(key: string, value: JsonValue | undefined): this {
    return value === undefined ? this : this.set(key, value);
  }

  finish(source: Stored): JsonRecord {
    return withUnknownKeysOf(source, this.#object);
  }
}

/** A written object with the unknown keys of the record that it stands for. */
export function withUnknownKeysOf(source: Stored, written: JsonRecord): JsonRecord {
  const unknownKeys = unknownKeysOf(source);
  if (!unknownKeys) return written;
  const keys = Object.keys({ ...unknownKeys, ...written });
  return sortedRecord(keys, (key) => (key in written ? written[key]! : sorted(unknownKeys[key]!)));
}

export function mapRecord<T>(map: StringMap<T>, encode: (value: T) => JsonValue): JsonRecord {
  return sortedRecord(Object.keys(map), (key) => encode(map[key]!));
}
