import { Wording } from "#domain/core/Wording.ts";

/** A record as data, with what it says in English. */
export function inEnglish(value: unknown): unknown {
  if (Array.isArray(value)) return value.map(inEnglish);
  if (typeof value !== "object" || value === null || value instanceof Set) return value;
  if ("text" in value && "values" in value) return Wording.english(value as Wording);
  return Object.fromEntries(Object.entries(value).map(([key, each]) => [key, inEnglish(each)]));
}
