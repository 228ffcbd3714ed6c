import { isJsonRecord } from "./json.ts";
import type { JsonRecord, JsonValue } from "./json.ts";

/**
 * Compact JSON with the keys of every object in ascending order of their UTF-16 code units. The
 * order is made here, since an object lists keys such as "9" and "10" by their value first.
 */
export function jsonText(value: JsonValue): string {
  if (Array.isArray(value)) return `[${value.map(jsonText).join(",")}]`;
  if (isJsonRecord(value)) return objectText(value);
  return JSON.stringify(value);
}

function objectText(object: JsonRecord): string {
  let members = "";
  for (const key of Object.keys(object).sort()) {
    members += `${members && ","}${JSON.stringify(key)}:${jsonText(object[key]!)}`;
  }
  return `{${members}}`;
}
