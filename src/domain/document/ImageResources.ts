import { UNKNOWN_KEYS } from "../core/json.ts";
import type { Stored } from "../core/json.ts";

/** The pictures among a project's resource files. */
export const ImageResources = { isReclaimable, referenced, replaced };

/** What a place shows: a file, the markup of a drawing, or nothing. */
export interface PictureSource {
  readonly fileName?: string | undefined;
  readonly svgContent?: string | undefined;
}

/** A plain PNG file name: what the application writes itself, and so may delete. */
const RECLAIMABLE = /^(?!\.)[^/\\:\0]+\.png$/i;

function isReclaimable(fileName: string): boolean {
  return RECLAIMABLE.test(fileName);
}

/** The pictures that a value names anywhere, under whatever key. */
function referenced(value: unknown): Set<string> {
  return new Set(namedIn(value));
}

/** The value with others in the place of these pictures. What names none of them stays the same record. */
function replaced<Value>(value: Value, others: ReadonlyMap<string, PictureSource>): Value {
  if (typeof value !== "object" || value === null) return value;
  if (!namedIn(value).some((name) => others.has(name))) return value;
  const copy = Array.isArray(value) ? [] : Object.create(Object.getPrototypeOf(value));
  Object.assign(copy, value);
  for (const [key, part] of Object.entries(value)) {
    const other = typeof part === "string" ? others.get(part) : undefined;
    if (typeof part === "object") copy[key] = replaced(part, others);
    else if (other) copy[key] = other.fileName;
    // Only backgrounds name a file so, and only they draw markup in its place.
    if (key === "fileName" && other?.svgContent) copy.svgContent = other.svgContent;
  }
  return copy;
}

const NO_NAMES: readonly string[] = [];

/**
 * The pictures that each record names. An edit is asked for them at once, and shares most records.
 * Those that hold no others are sooner read again than remembered.
 */
const namesByRecord = new WeakMap<object, readonly string[]>();

function namedIn(value: unknown): readonly string[] {
  if (typeof value === "string") return isReclaimable(value) ? [value] : NO_NAMES;
  if (typeof value !== "object" || value === null) return NO_NAMES;
  const known = namesByRecord.get(value);
  if (known) return known;
  const names: string[] = [];
  let holdsRecords = false;
  for (const part of [...Object.values(value), (value as Stored)[UNKNOWN_KEYS]]) {
    holdsRecords ||= typeof part === "object" && part !== null;
    for (const name of namedIn(part)) names.push(name);
  }
  if (holdsRecords) namesByRecord.set(value, names);
  return names;
}
