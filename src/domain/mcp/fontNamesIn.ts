import { isJsonRecord } from "../core/json.ts";

/** The fonts that a call's arguments name, at any depth, in the order met. */
export function fontNamesIn(value: unknown): string[] {
  if (Array.isArray(value)) return value.flatMap(fontNamesIn);
  if (!isJsonRecord(value)) return [];
  return Object.entries(value).flatMap(([key, member]) =>
    key === "font_name" && typeof member === "string" ? [member] : fontNamesIn(member),
  );
}
