/** What the fields of stored records are declared with; `storedRecord` makes a record of them. */
import type { JsonValue, Stored } from "./json.ts";
import type { JsonObject } from "./JsonObject.ts";
import { mapRecord } from "./JsonWriter.ts";
import type { StringMap } from "./StringMap.ts";

/** How a kind of value is read where its key may be absent, and written. */
export interface JsonKind<T> {
  optional(object: JsonObject, key: string): T | undefined;
  /** Absent where a file holds the very value. */
  encode?(value: T): JsonValue;
}

/** A kind that fields can require, whose messages then name what is expected. */
export interface RequiredJsonKind<T> extends JsonKind<T> {
  required(object: JsonObject, key: string): T;
}

/** What reads and writes a value by itself, as the namespace of a record does. */
export interface JsonCodec<T> {
  decode(value: JsonValue | undefined): T;
  encode(value: T): JsonValue;
}

export const string: RequiredJsonKind<string> = {
  optional: (object, key) => object.optString(key),
  required: (object, key) => object.string(key),
};

export const number: RequiredJsonKind<number> = {
  optional: (object, key) => object.optNumber(key),
  required: (object, key) => object.number(key),
};

export const boolean: JsonKind<boolean> = {
  optional: (object, key) => object.optBool(key),
};

export function oneOf<T extends string>(values: readonly T[]): JsonKind<T> {
  return { optional: (object, key) => object.optEnum(key, values) };
}

export function someOf<T extends string>(values: readonly T[]): JsonKind<readonly T[]> {
  return { optional: (object, key) => object.optEnumArray(key, values) };
}

export function nested<T>({ decode, encode }: JsonCodec<T>): RequiredJsonKind<T> {
  return {
    optional: (object, key) => object.optObject(key, decode),
    required: (object, key) => decode(object.get(key)),
    encode,
  };
}

export function listOf<T>({ decode, encode }: JsonCodec<T>): RequiredJsonKind<readonly T[]> {
  return {
    optional: (object, key) => object.optArray(key, decode),
    required: (object, key) => object.array(key, decode),
    encode: (values) => values.map(encode),
  };
}

export function mapOf<T>({ decode, encode }: JsonCodec<T>): JsonKind<StringMap<T>> {
  return {
    optional: (object, key) => object.optRecord(key, decode),
    encode: (map) => mapRecord(map, encode),
  };
}

/** The same kind, its values put right as they are read. */
export function tidied<T>(kind: RequiredJsonKind<T>, tidy: (value: T) => T): RequiredJsonKind<T> {
  return {
    ...kind,
    optional: (object, key) => {
      const value = kind.optional(object, key);
      return value === undefined ? undefined : tidy(value);
    },
    required: (object, key) => tidy(kind.required(object, key)),
  };
}

export interface JsonField<T, Presence = "required" | "default" | "optional"> {
  readonly key: string;
  readonly presence: Presence;
  read(object: JsonObject, key: string): T | undefined;
  encode?(value: T): JsonValue;
  /** Whether a value says no more than an absent key, which then stands for it. */
  isPlain?(value: T): boolean;
  /** What an absent key means; a function makes it anew for each record. */
  readonly absent?: T | (() => T);
  /** Whether the file holds a null for no value. */
  readonly isNullable?: boolean;
}

export function required<T>(key: string, kind: RequiredJsonKind<T>): JsonField<T, "required"> {
  return { key, presence: "required", read: kind.required, encode: kind.encode };
}

/** Left out where it is absent, or plain without carrying unknown keys. */
export function optional<T>(
  key: string,
  kind: JsonKind<T>,
  isPlain?: (value: T) => boolean,
): JsonField<T, "optional"> {
  return { key, presence: "optional", read: kind.optional, encode: kind.encode, isPlain };
}

/** The key is always written, as null where there is no value. */
export function nullable<T>(key: string, kind: JsonKind<T>): JsonField<T, "optional"> {
  return { ...optional(key, kind), isNullable: true };
}

/** The key is left out while the value is the default. */
export function withDefault<T>(
  key: string,
  kind: JsonKind<T>,
  absent: T | (() => T),
  isPlain: (value: T) => boolean = equals<unknown>(absent),
): JsonField<T, "default"> {
  return { ...withFallback(key, kind, absent), isPlain };
}

/** Always written; only a file without the key means the fallback. */
export function withFallback<T>(
  key: string,
  kind: JsonKind<T>,
  absent: T | (() => T),
): JsonField<T, "default"> {
  return { key, presence: "default", read: kind.optional, encode: kind.encode, absent };
}

export function equals<T>(plain: T): (value: T) => boolean {
  return (value) => value === plain;
}

/** Fields by the name that they have in the record. */
export type JsonFields = Readonly<Record<string, JsonField<any>>>;

/** Some fields of another record, which mean the same here. */
export function pick<F extends JsonFields, Name extends keyof F>(
  fields: F,
  names: readonly Name[],
): Pick<F, NoInfer<Name>> {
  return Object.fromEntries(names.map((name) => [name, fields[name]])) as Pick<F, Name>;
}

type NamesOf<F extends JsonFields, Presence> = {
  [Name in keyof F]: F[Name] extends JsonField<any, Presence> ? Name : never;
}[keyof F];

// Mapped from the names themselves, so that editors show the comments of the table.
type Values<F extends JsonFields, Names extends keyof F> = {
  readonly [Name in Names]: F[Name] extends JsonField<infer T> ? T : never;
};

/** The type of the records that have the fields. */
export type RecordOf<F extends JsonFields> = Stored &
  Values<F, NamesOf<F, "required" | "default">> &
  Partial<Values<F, NamesOf<F, "optional">>>;

/** What a new record must be given, and may be. */
export type Given<F extends JsonFields> = Values<F, NamesOf<F, "required">> &
  Partial<Values<F, NamesOf<F, "default" | "optional">>>;
