import { isJsonRecord } from "../core/json.ts";
import { MCPToolError } from "./MCPToolError.ts";
import type { Schema } from "./Schema.ts";

/**
 * Checks the arguments of a call before its tool runs, so that a misspelt key fails instead of
 * being passed over. Null passes everywhere: tools take it as left out, or as "remove this".
 */
export const MCPArgumentValidator = { validate };

type JsonObject = Readonly<Record<string, unknown>>;

const TYPES: Record<Schema["type"], readonly [name: string, has: (value: unknown) => boolean]> = {
  string: ["a string", (value) => typeof value === "string"],
  number: ["a number", (value) => typeof value === "number"],
  integer: ["an integer", Number.isInteger],
  boolean: ["a boolean", (value) => typeof value === "boolean"],
  array: ["an array", Array.isArray],
  object: ["an object", isJsonRecord],
};

/** Fails with the first fault, keys taken in ascending order. */
function validate(args: JsonObject | undefined, schema: Schema): void {
  checkMembers(args ?? {}, schema, "");
}

function checkMembers(object: JsonObject, { properties }: Schema, path: string): void {
  if (!properties) return;
  for (const key of Object.keys(object).sort()) {
    const keyPath = path ? `${path}.${key}` : key;
    if (!Object.hasOwn(properties, key)) {
      const accepted = Object.keys(properties).sort().join(", ");
      throw MCPToolError.invalidArgument(keyPath, `unknown argument; accepted: ${accepted}`);
    }
    checkValue(object[key], properties[key]!, keyPath);
  }
}

function checkValue(value: unknown, schema: Schema, path: string): void {
  if (value === null || value === undefined) return;
  const [typeName, hasType] = TYPES[schema.type];
  if (!hasType(value)) throw MCPToolError.invalidArgument(path, `expected ${typeName}`);

  if (schema.enum && !schema.enum.includes(value as string)) {
    const why = `must be one of ${schema.enum.join(", ")}, got ${value as string}`;
    throw MCPToolError.invalidArgument(path, why);
  }
  if (schema.type === "object") checkMembers(value as JsonObject, schema, path);
  if (schema.items) {
    for (const [index, element] of (value as readonly unknown[]).entries()) {
      checkValue(element, schema.items, `${path}[${index}]`);
    }
  }
}
