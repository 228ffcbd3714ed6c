/** The parsed JSON tree, and the keys of a stored object that its reader did not know. */

export type JsonValue = null | boolean | number | string | JsonArray | JsonRecord;
export type JsonArray = readonly JsonValue[];
export interface JsonRecord {
  readonly [key: string]: JsonValue;
}

/**
 * Under this symbol a record carries the stored keys that its reader did not read, so that a save
 * writes them back. A spread copies it; `Object.keys`, `JSON.stringify` and structured clones do not.
 */
export const UNKNOWN_KEYS: unique symbol = Symbol("unknown keys");

/** A record that can carry stored keys of newer builds. */
export interface Stored {
  readonly [UNKNOWN_KEYS]?: JsonRecord;
}

export function unknownKeysOf(record: Stored): JsonRecord | undefined {
  return record[UNKNOWN_KEYS];
}

export function isJsonRecord(value: unknown): value is JsonRecord {
  return typeof value === "object" && value !== null && !Array.isArray(value);
}
