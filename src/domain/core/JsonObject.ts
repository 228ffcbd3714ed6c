/*
 * Reads a parsed JSON object by key and throws an error naming the type and key when a value has
 * the wrong kind. The typed readers all end in get, which notes the key as read. withUnknownKeys
 * then compares the stored keys with those notes and attaches the rest to the decoded record, so
 * it has to run after the last read: a key read later would already count as unknown.
 */
import { isJsonRecord, UNKNOWN_KEYS } from "./json.ts";
import type { JsonRecord, JsonValue } from "./json.ts";
import { jsonText } from "./jsonText.ts";
import { StringMap } from "./StringMap.ts";

/** What is nested deeper can't be walked through, and so couldn't be written back. */
const MOST_NESTED = 500;

type Decode<T> = (value: JsonValue) => T;
type Kinds = { string: string; number: number; boolean: boolean };

/**
 * Reads one stored object key by key and remembers which keys were asked for. Every message names
 * the type and the key. An optional key that holds null counts as absent.
 */
export class JsonObject {
  readonly typeName: string;
  readonly stored: JsonRecord;
  /**
   * Holds only keys that were present when read. Repeats do no harm, since it is only searched.
   */
  readonly #read: string[] = [];

  constructor(value: JsonValue | undefined, typeName: string) {
    if (!isJsonRecord(value)) throw new Error(`${typeName} must be an object`);
    this.stored = value;
    this.typeName = typeName;
  }

  get(key: string): JsonValue | undefined {
    const value = this.stored[key];
    // A plain object inherits names such as "constructor", so a value found by lookup alone may
    // not be stored data.
    if (value === undefined || !Object.hasOwn(this.stored, key)) return undefined;
    this.#read.push(key);
    return value;
  }

  /**
   * Asking marks the key as read even when it holds null, so that null is not carried along as
   * unknown.
   */
  has(key: string): boolean {
    return this.#present(key) !== undefined;
  }

  string(key: string): string {
    const value = this.get(key);
    if (typeof value !== "string") throw this.missing(key, "string");
    return value;
  }

  number(key: string): number {
    const value = this.get(key);
    // Text such as 1e400 parses to Infinity, which isKind refuses, so it throws here like a wrong
    // type.
    if (!isKind(value, "number")) throw this.missing(key, "number");
    return value;
  }

  opt<K extends keyof Kinds>(key: string, kind: K): Kinds[K] | undefined {
    const value = this.#present(key);
    if (value === undefined || isKind(value, kind)) return value;
    throw new Error(`${this.typeName}.${key} must be a ${kind}`);
  }

  optString(key: string): string | undefined {
    return this.opt(key, "string");
  }

  optNumber(key: string): number | undefined {
    return this.opt(key, "number");
  }

  optBool(key: string): boolean | undefined {
    return this.opt(key, "boolean");
  }

  optEnum<T extends string>(key: string, values: readonly T[]): T | undefined {
    const value = this.optString(key);
    return value === undefined ? undefined : this.#oneOf(key, value, values);
  }

  array<T>(key: string, decode: Decode<T>): T[] {
    const value = this.get(key);
    if (!Array.isArray(value)) throw this.missing(key, "array");
    return value.map((element: JsonValue) => decode(element));
  }

  optArray<T>(key: string, decode: Decode<T>): T[] | undefined {
    // The check comes first because array throws on an absent or null key.
    return this.has(key) ? this.array(key, decode) : undefined;
  }

  optEnumArray<T extends string>(key: string, values: readonly T[]): T[] | undefined {
    return this.optArray(key, (element) => this.#oneOf(key, element, values));
  }

  /**
   * A value of another type is dropped for good: get has marked its key as read, so
   * withUnknownKeys won't carry it.
   */
  lossyString(key: string): string | undefined {
    const value = this.get(key);
    return typeof value === "string" ? value : undefined;
  }

  /** Leaves out the elements that don't decode; anything but an array reads as an empty one. */
  lossyArray<T>(key: string, decode: Decode<T>): T[] {
    const value = this.get(key);
    return Array.isArray(value)
      ? value.map(lossy(decode)).filter((element) => element !== undefined)
      : [];
  }

  /**
   * Only absence and null are handled here; checking the shape of the value is left to decode.
   */
  optObject<T>(key: string, decode: Decode<T>): T | undefined {
    const value = this.#present(key);
    return value === undefined ? undefined : decode(value);
  }

  optRecord<T>(key: string, decode: Decode<T>): StringMap<T> | undefined {
    return this.optObject(key, (value) =>
      new JsonObject(value, `${this.typeName}.${key}`).toRecord(decode),
    );
  }

  /**
   * Unlike the optional readers, this passes a stored null on to decode. Reading through get marks
   * every key, leaving none unknown.
   */
  toRecord<T>(decode: Decode<T>): StringMap<T> {
    const keys = Object.keys(this.stored);
    return StringMap.from(keys.map((key) => [key, decode(this.get(key)!)]));
  }

  /** The record, carrying every stored key that was never asked for. */
  withUnknownKeys<R extends object>(record: R): R {
    // Stays undefined until an unread key turns up; without one, the caller gets back the very
    // record passed in.
    let bag: Record<string, JsonValue> | undefined;
    for (const key of Object.keys(this.stored)) {
      if (this.#read.includes(key)) continue;
      const value = this.stored[key]!;
      if (isDeeperThan(MOST_NESTED, value)) {
        throw new Error(`${this.typeName}.${key} is nested too deep`);
      }
      // A map without a prototype keeps a stored "__proto__" as an ordinary key.
      (bag ??= StringMap.empty())[key] = value;
    }
    return bag ? { ...record, [UNKNOWN_KEYS]: bag } : record;
  }

  missing(key: string, kind: string): Error {
    return new Error(`${this.typeName}.${key}: expected ${kind}`);
  }

  #present(key: string): JsonValue | undefined {
    // Only null turns into undefined; 0, false and "" count as present.
    return this.get(key) ?? undefined;
  }

  #oneOf<T extends string>(key: string, value: JsonValue, values: readonly T[]): T {
    // Strict equality never matches a value that isn't a string, so such elements end in the error
    // below, shown as JSON.
    const found = values.find((allowed) => allowed === value);
    if (found !== undefined) return found;
    const shown = typeof value === "string" ? value : jsonText(value);
    throw new Error(`${this.typeName}.${key}: unknown value "${shown}"`);
  }
}

/** A decoder that gives nothing in place of failing. */
function lossy<T>(decode: Decode<T>): (value: JsonValue) => T | undefined {
  return (value) => {
    try {
      return decode(value);
    } catch {
      return undefined;
    }
  };
}

function isDeeperThan(levels: number, value: JsonValue): boolean {
  if (typeof value !== "object" || value === null) return false;
  // Counts containers, not scalars: with 1 level, {a: 1} passes and {a: {}} is too deep. Stopping
  // at level 0 also bounds the recursion itself.
  return levels === 0 || Object.values(value).some((inner) => isDeeperThan(levels - 1, inner));
}

/** A number too large for a double reads as infinite, and could not be written back. */
function isKind<K extends keyof Kinds>(value: JsonValue | undefined, kind: K): value is Kinds[K] {
  return typeof value === kind && (kind !== "number" || Number.isFinite(value));
}
