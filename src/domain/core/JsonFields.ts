/**
 * The fields of stored records, each declared once: its key in the file, its kind, and what an
 * absent key means. A record's type, reader, writer and defaults follow from its table:
 *
 *     const RECORD = storedRecord("Star", {
 *       color: required("c", nested(CodableColor)),
 *       points: withDefault("p", number, 5),
 *       label: optional("l", string),
 *     });
 *     export interface Star extends RecordOf<typeof RECORD.fields> {}
 */
import type { JsonRecord, JsonValue, Stored } from "./json.ts";
import { unknownKeysOf } from "./json.ts";
import { JsonObject } from "./JsonObject.ts";
import { mapRecord, withUnknownKeysOf } from "./JsonWriter.ts";
import { StringMap } from "./StringMap.ts";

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

/** Of a kind, the values put right as they are read. */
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

/** Always written, as null where it is absent. */
export function nullable<T>(key: string, kind: JsonKind<T>): JsonField<T, "optional"> {
  return { ...optional(key, kind), isNullable: true };
}

/** Left out while it has the default. */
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

type Given<F extends JsonFields> = Values<F, NamesOf<F, "required">> &
  Partial<Values<F, NamesOf<F, "default" | "optional">>>;

export interface StoredRecord<F extends JsonFields> {
  readonly fields: F;
  /** A record of what is given, and the defaults. */
  make(given: Given<F>): RecordOf<F>;
  decode(value: JsonValue | undefined): RecordOf<F>;
  /** Reads the fields in the order of their table; `absent` goes before their defaults. */
  read(object: JsonObject, absent?: Partial<RecordOf<F>>): RecordOf<F>;
  encode(record: Partial<RecordOf<F>>): JsonRecord;
}

type Contents = Record<string, unknown>;

/** `typeName` is what messages call the record. */
export function storedRecord<F extends JsonFields>(typeName: string, table: F): StoredRecord<F> {
  const fields = Object.entries(table).map(([name, field]) => {
    // All with the same properties in the same order: engines then read them fastest.
    const { key, presence, read, encode, isPlain, absent, isNullable } = field;
    return { name, key, presence, read, encode, isPlain, absent, isNullable };
  });
  const inFile = fields.toSorted((a, b) => (a.key < b.key ? -1 : 1));
  const twin = inFile.find(({ key }, place) => key === inFile[place + 1]?.key);
  if (twin) throw new Error(`${typeName}: two fields have the key "${twin.key}"`);

  const listStored = lister(fields.map(({ key }) => [key, undefined]));
  const listForFile = lister(
    inFile.map(({ name, isNullable }) => [name, isNullable ? null : undefined]),
  );
  const made = fields.filter(({ absent }) => typeof absent === "function");
  const defaults: Contents = Object.fromEntries(
    fields.map((field) => [field.name, made.includes(field) ? undefined : field.absent]),
  );

  function make(given?: Contents): Contents {
    const record = copyOfDefaults();
    for (const name in given) if (given[name] !== undefined) record[name] = given[name];
    for (const { name, absent } of made) record[name] ??= absent();
    return record;
  }

  /** Engines are quick with a spread only while few kinds of objects pass it: the large ones. */
  function copyOfDefaults(): Contents {
    if (fields.length > 12) return { ...defaults };
    const copy: Contents = {};
    for (const name in defaults) copy[name] = defaults[name];
    return copy;
  }

  function read(object: JsonObject, absent?: Contents): Contents {
    const record = make(absent);
    const stored = listStored(object.stored);
    for (let place = 0; place < fields.length; place++) {
      const { name, key, presence, read } = fields[place]!;
      if (stored[place] === undefined && presence !== "required") continue;
      const value = read(object, key);
      if (value !== undefined) record[name] = value;
    }
    return object.withUnknownKeys(record);
  }

  function encode(record: Contents): JsonRecord {
    const written = StringMap.empty<JsonValue>();
    const values = listForFile(record);
    for (let place = 0; place < inFile.length; place++) {
      const value = values[place];
      if (value === undefined) continue;
      const { key, isPlain, encode } = inFile[place]!;
      if (isPlain && isPlain(value) && !hasUnknownKeys(value)) continue;
      written[key] = encode && value !== null ? encode(value) : (value as JsonValue);
    }
    return withUnknownKeysOf(record, written);
  }

  const decode = (value: JsonValue | undefined) => read(new JsonObject(value, typeName));
  return { fields: table, make, decode, read, encode } as StoredRecord<F>;
}

function hasUnknownKeys(value: unknown): boolean {
  return typeof value === "object" && unknownKeysOf(value as Stored) !== undefined;
}

/**
 * Lists what an object holds under the names, in their order, or else the value beside the name.
 * Most records hold few of their fields: a walk over those takes a third of the time of asking for
 * each.
 */
function lister(names: readonly (readonly [string, unknown])[]): (object: Contents) => unknown[] {
  const places = new Map(names.map(([name], place) => [name, place]));
  const others = names.map(([, other]) => other);
  return (object) => {
    const values = others.slice();
    for (const name in object) {
      const value = object[name];
      const place = value === undefined ? undefined : places.get(name);
      if (place !== undefined) values[place] = value;
    }
    return values;
  };
}
