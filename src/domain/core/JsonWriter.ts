import { unknownKeysOf } from "./json.ts";
import type { JsonRecord, JsonValue, Stored } from "./json.ts";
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

  when(condition: boolean, key: string, value: () => JsonValue): this {
    return condition ? this.set(key, value()) : this;
  }

  /** Writes a nested record that says anything: fields off their defaults, or unknown keys. */
  unlessDefault<R extends Stored>(
    key: string,
    value: R | undefined,
    isDefault: (value: R) => boolean,
    encode: (value: R) => JsonValue,
  ): this {
    if (value === undefined) return this;
    return isDefault(value) && !unknownKeysOf(value) ? this : this.set(key, encode(value));
  }

  /** The object, with the unknown keys of the record that it was written from. */
  finish(source: Stored): JsonRecord {
    for (const [key, value] of Object.entries(unknownKeysOf(source) ?? {})) {
      if (!(key in this.#object)) this.set(key, value);
    }
    return this.#object;
  }
}

export function mapRecord<T>(
  map: Readonly<Record<string, T>>,
  encode: (value: T) => JsonValue,
): JsonRecord {
  const keys = Object.keys(map).sort();
  return StringMap.from(keys.map((key) => [key, encode(map[key]!)]));
}
