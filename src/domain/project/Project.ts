/*
 * Defines a project's record and turns it to and from stored JSON. `decode` carries keys it
 * doesn't know along in the record, and `encode` hands the whole record to the writer's `finish`
 * so that they are written back. Edits return a new object, and spreading the old one is what
 * keeps those extra keys. Times come from `ReferenceDate`, not from the Unix epoch.
 */
import { finderOrder } from "../core/finderOrder.ts";
import type { JsonRecord, JsonValue, Stored } from "../core/json.ts";
import { JsonObject } from "../core/JsonObject.ts";
import { JsonWriter } from "../core/JsonWriter.ts";
import { newId } from "../core/newId.ts";
import { prefix } from "../core/prefix.ts";
import { ReferenceDate } from "../core/ReferenceDate.ts";

/** An entry of the project library. A deleted project stays as a tombstone. */
export interface Project extends Stored {
  /** Compare with `sameId`: other writers may use lower case. */
  readonly id: string;
  readonly name: string;
  /** Seconds since 2001-01-01 00:00 UTC, like every time here. */
  readonly modifiedAt: number;
  readonly isDeleted: boolean;
  /**
   * Written by `markDeleted` along with `isDeleted`, but `decode` reads the two independently, so
   * a stored tombstone may lack it.
   */
  readonly deletedAt?: number;
  readonly ascAppId?: string;
  readonly googlePlayPackageName?: string;
  readonly isStarred: boolean;
}

/** Counted in code points. */
export const MAX_NAME_LENGTH = 100;

export const Project = {
  make,
  sanitizedName,
  duplicateName,
  decode,
  encode,
  markDeleted,
  sortedByName,
};

function make(name: string, id = newId()): Project {
  return { id, name, modifiedAt: ReferenceDate.now(), isDeleted: false, isStarred: false };
}

/** May come out empty. */
function sanitizedName(name: string): string {
  // Trims first, so that outer white space doesn't use up the 100 code points.
  return prefix(name.trim(), MAX_NAME_LENGTH);
}

function duplicateName(name: string): string {
  return `${name} copy`;
}

/**
 * The two flags may be absent and then count as false; `id`, `name` and `modifiedAt` have no such
 * fallback.
 */
function decode(value: JsonValue): Project {
  const object = new JsonObject(value, "Project");
  return object.withUnknownKeys({
    id: object.string("id"),
    name: object.string("name"),
    modifiedAt: object.number("modifiedAt"),
    isDeleted: object.optBool("isDeleted") ?? false,
    deletedAt: object.optNumber("deletedAt"),
    ascAppId: object.optString("ascAppId"),
    googlePlayPackageName: object.optString("googlePlayPackageName"),
    isStarred: object.optBool("isStarred") ?? false,
  });
}

function encode(project: Project): JsonRecord {
  return new JsonWriter()
    .set("id", project.id)
    .set("name", project.name)
    .set("modifiedAt", project.modifiedAt)
    .set("isDeleted", project.isDeleted)
    .opt("deletedAt", project.deletedAt)
    .opt("ascAppId", project.ascAppId)
    .opt("googlePlayPackageName", project.googlePlayPackageName)
    .set("isStarred", project.isStarred)
    .finish(project);
}

function markDeleted(project: Project, now = ReferenceDate.now()): Project {
  // One `now` serves both fields, so the deletion time equals the last modification.
  return { ...project, isDeleted: true, deletedAt: now, modifiedAt: now };
}

function sortedByName(projects: readonly Project[]): Project[] {
  // `toSorted` copies, which leaves the caller's read-only list in its order.
  return projects.toSorted((a, b) => finderOrder(a.name, b.name));
}

export function sameId(a: string, b: string): boolean {
  return a.toUpperCase() === b.toUpperCase();
}
