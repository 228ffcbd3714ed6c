import type { CodableColor } from "../document/fills/CodableColor.ts";
import type { MCPArguments } from "./MCPArguments.ts";
import { Schema } from "./Schema.ts";

/** An argument that is a field of a record: what agents are told of it, and how it is read. */
export interface FieldArgument<Target> {
  readonly schema: Schema;
  readonly field: keyof Target;
  /** The field's new value; undefined where the agent gave none. */
  readonly read: FieldReader<unknown>;
}

/** Beside them stand plain schemas, of arguments that are read together with others. */
type ArgumentTable<Target> = Readonly<Record<string, FieldArgument<Target> | Schema>>;

type FieldReader<Value> = (args: MCPArguments, key: string) => Value | undefined;

/** The fields that can hold such a value. */
type FieldOf<Target, Value> = {
  [Field in keyof Target]-?: Value extends Target[Field] ? Field : never;
}[keyof Target];

/** Declares arguments of one kind of record. `stored` makes of a value what the record keeps. */
export function fieldArguments<Target>() {
  const reading =
    <Value>(type: (description: string) => Schema, read: FieldReader<Value>) =>
    (
      field: FieldOf<Target, Value>,
      description: string,
      stored: (value: Value) => Value = (value) => value,
    ): FieldArgument<Target> => ({
      schema: type(description),
      field,
      read: (args, key) => {
        const value = read(args, key);
        return value === undefined ? undefined : stored(value);
      },
    });
  return {
    string: reading(Schema.string, (args, key) => args.string(key)),
    color: reading<CodableColor>(Schema.string, (args, key) => args.color(key)),
    number: reading(Schema.number, (args, key) => args.number(key)),
    integer: reading(Schema.integer, (args, key) => args.int(key)),
    boolean: reading(Schema.boolean, (args, key) => args.bool(key)),
    oneOf: <Value extends string>(
      field: FieldOf<Target, Value>,
      description: string,
      values: readonly Value[],
    ): FieldArgument<Target> => ({
      schema: Schema.string(description, values),
      field,
      read: (args, key) => args.oneOf(key, values),
    }),
  };
}

/** What agents are told of the table's arguments, in its order. */
export function schemasOf<Key extends string>(
  table: Readonly<Record<Key, { readonly schema: Schema } | Schema>>,
): Readonly<Record<Key, Schema>> {
  const entries = Object.entries<{ readonly schema: Schema } | Schema>(table);
  return Object.fromEntries(
    entries.map(([key, argument]) => [key, "schema" in argument ? argument.schema : argument]),
  ) as Record<Key, Schema>;
}

/** The record with the fields that an agent gave. */
export function withFields<Target>(
  record: Target,
  args: MCPArguments,
  table: ArgumentTable<Target>,
): Target {
  const fields = Object.keys(args.raw).flatMap((key) => {
    const argument = Object.hasOwn(table, key) ? table[key] : undefined;
    if (!argument || !("field" in argument)) return [];
    const value = argument.read(args, key);
    return value === undefined ? [] : [[argument.field, value] as const];
  });
  return fields.length > 0 ? { ...record, ...Object.fromEntries(fields) } : record;
}
