import type { ProjectData } from "#domain/document/ProjectData.ts";
import { LARGEST_STORED } from "#domain/core/numbers.ts";
import { MCPToolError } from "../MCPToolError.ts";

const looked = new WeakSet<object>();

/**
 * Refuses an edit whose result could not be saved. Only the result tells: each argument by itself can be
 * a number like any other.
 */
export function requireStorableNumbers(before: ProjectData, after: ProjectData): void {
  findNumber(before, () => false);
  const found = findNumber(after, (value) => !(Math.abs(value) <= LARGEST_STORED));
  if (!found) return;
  const [field, value] = found;
  throw MCPToolError.expected(
    `This would make ${field} ${value}, which can't be drawn or saved, so nothing was changed. Use smaller numbers`,
  );
}

type Found = readonly [field: string, value: number];

/** Looks into each record once: those that an edit leaves alone stay the same. */
function findNumber(
  value: unknown,
  isWanted: (value: number) => boolean,
  field = "",
): Found | undefined {
  if (typeof value === "number") return isWanted(value) ? [field, value] : undefined;
  if (typeof value !== "object" || value === null || looked.has(value)) return undefined;
  looked.add(value);
  for (const [key, inner] of Object.entries(value)) {
    const found = findNumber(inner, isWanted, key);
    if (found) return found;
  }
  return undefined;
}
