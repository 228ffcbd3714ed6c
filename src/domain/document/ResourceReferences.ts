import { UNKNOWN_KEYS } from "../core/json.ts";
import type { Stored } from "../core/json.ts";
import { RichText } from "../text/RichText.ts";
import { ProjectData } from "./ProjectData.ts";
import type { CanvasShapeModel, ShapeLocaleOverride } from "./records.ts";

/** The names that a value holds: a file is kept while any string anywhere may mean it. */
export const ResourceReferences = { strings, fontNames, fontNamesInModels };

/** Every string in a value, those under unknown keys included; keys themselves don't count. */
function strings(value: unknown): Set<string> {
  const found = new Set<string>();
  const visited = new Set<object>();
  const visit = (part: unknown): void => {
    if (typeof part === "string") found.add(part);
    if (typeof part !== "object" || part === null || visited.has(part)) return;
    visited.add(part);
    Object.values(part).forEach(visit);
    visit((part as Stored)[UNKNOWN_KEYS]);
  };
  visit(value);
  return found;
}

function fontNames(document: ProjectData): Set<string> {
  const overrides = Object.values(ProjectData.resolvedLocaleState(document).overrides);
  return fontNamesInModels([
    ...document.rows.flatMap((row) => row.shapes),
    ...overrides.flatMap((entries) => Object.values(entries)),
  ]);
}

/** The fonts of shapes and overrides, those of their rich text included. */
function fontNamesInModels(
  models: readonly (CanvasShapeModel | ShapeLocaleOverride)[],
): Set<string> {
  const names = models.flatMap(({ fontName, richText }) => {
    const runs = richText === undefined ? [] : (RichText.decode(richText) ?? []);
    return [fontName, ...runs.map((run) => run.fontName)];
  });
  return new Set(names.flatMap((name) => name || []));
}
