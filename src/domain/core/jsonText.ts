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

/** The same for an object of which some members are written already. */
export function objectText(written: StringMap<string>, others: JsonRecord = {}): string {
  const keys = [...Object.keys(written), ...Object.keys(others)].sort();
  const members = keys.map((key) => {
    const text = Object.hasOwn(written, key) ? written[key]! : jsonText(others[key]!);
    return `${JSON.stringify(key)}:${text}`;
  });
  return `{${joined(members)}}`;
}

/** The same for a list whose elements are written already. */
export function listText(written: readonly string[]): string {
  return `[${joined(written)}]`;
}

/** `join` would copy long texts each time, level by level. */
function joined(texts: readonly string[]): string {
  return texts.reduce((all, text) => (all ? `${all},${text}` : text), "");
}

/**
 * Writes each record once. Those that an edit didn't touch stay the same, so their texts serve again.
 */
export function textOnce<R extends object>(write: (record: R) => string): (record: R) => string {
  const texts = new WeakMap<R, string>();
  return (record) => {
    const text = texts.get(record) ?? write(record);
    texts.set(record, text);
    return text;
  };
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

/** The value with the keys of every object in it in order. */
export function sorted(value: JsonValue): JsonValue {
  if (Array.isArray(value)) return value.map(sorted);
  if (!isJsonRecord(value)) return value;
  return sortedRecord(Object.keys(value), (key) => sorted(value[key]!));
}

/** An object that lists its keys in order, whatever the order in which they are given. */
export function sortedRecord(
  keys: readonly string[],
  valueOf: (key: string) => JsonValue,
): JsonRecord {
  const inOrder = keys.toSorted();
  const record = StringMap.from(inOrder.map((key) => [key, valueOf(key)]));
  // Objects list keys such as "9" and "10" first and by their value; a proxy lists them as told.
  const isInOrder = Object.keys(record).every((key, place) => key === inOrder[place]);
  return isInOrder ? record : new Proxy(record, { ownKeys: () => inOrder });
}
