/**
 * What a tool or one of its arguments accepts, in the small part of JSON Schema that agents are
 * sent. Ranges, sizes and forms stand in the descriptions; the readers of the arguments check them.
 */
export interface Schema {
  readonly type: "object" | "string" | "number" | "integer" | "boolean" | "array";
  /** All keys that an object may have; without this it takes any. */
  readonly properties?: SchemaProperties;
  readonly description?: string;
  readonly enum?: readonly string[];
  readonly items?: Schema;
  /** Told to agents; the tools themselves say what is missing. */
  readonly required?: readonly string[];
}

export type SchemaProperties = Readonly<Record<string, Schema>>;

/** Agents get the members in the order in which they are written here. */
export const Schema = {
  object: (
    properties: SchemaProperties,
    required: readonly string[] = [],
    description?: string,
  ): Schema => ({
    type: "object",
    properties,
    ...(description !== undefined && { description }),
    ...(required.length > 0 && { required }),
  }),
  string: (description: string, values?: readonly string[]): Schema => ({
    type: "string",
    description,
    ...(values && { enum: values }),
  }),
  number: (description: string): Schema => ({ type: "number", description }),
  integer: (description: string): Schema => ({ type: "integer", description }),
  boolean: (description: string): Schema => ({ type: "boolean", description }),
  array: (items: Schema, description: string): Schema => ({ type: "array", description, items }),
};
