import { isJsonRecord } from "./json.ts";
import type { JsonRecord, JsonValue } from "./json.ts";
import { StringMap } from "./StringMap.ts";

/**
 * Compact JSON with the keys of every object in ascending order of their UTF-16 code units. Objects
 * whose keys were added in that order cost nothing extra.
 */
export function jsonText(value: JsonValue): string {
  return JSON.stringify(isSorted(value) ? value : sorted(value));
}

function isSorted(value: JsonValue): boolean {
  if (Array.isArray(value)) return value.every(isSorted);
  if (!isJsonRecord(value)) return true;
  let previous = "";
  for (const key of Object.keys(value)) {
    if (key < previous || !isSorted(value[key]!)) return false;
    previous = key;
  }
  return true;
}

function sorted(value: JsonValue): JsonValue {
  if (Array.isArray(value)) return value.map(sorted);
  return isJsonRecord(value) ? sortedRecord(value) : value;
}

function sortedRecord(record: JsonRecord): JsonRecord {
  const keys = Object.keys(record).sort();
  const copy = StringMap.from(keys.map((key) => [key, sorted(record[key]!)]));
  // Objects list keys such as "9" and "10" first and by their value; a proxy lists them as told.
  return isSorted(copy) ? copy : new Proxy(copy, { ownKeys: () => keys });
}
