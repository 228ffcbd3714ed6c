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
import type { Given, JsonFields, RecordOf } from "./JsonFields.ts";
import { JsonObject } from "./JsonObject.ts";
import { withUnknownKeysOf } from "./JsonWriter.ts";
import { StringMap } from "./StringMap.ts";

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
