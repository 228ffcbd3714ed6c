import { UNKNOWN_KEYS } from "../core/json.ts";
import type { Stored } from "../core/json.ts";
import { RichText } from "../text/RichText.ts";
import type { ShapeLocaleOverride } from "./LocaleState.ts";
import { ProjectData } from "./ProjectData.ts";
import type { CanvasShapeModel } from "./shapes/CanvasShapeModel.ts";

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

/** The fonts that documents use. What they share, as the steps of an undo history do, counts once. */
function fontNames(...documents: readonly ProjectData[]): Set<string> {
  const rows = new Set(documents.flatMap((document) => document.rows));
  const languages = new Set(
    documents.flatMap((document) =>
      Object.values(ProjectData.resolvedLocaleState(document).overrides),
    ),
  );
  const models = new Set([
    ...[...rows].flatMap((row) => row.shapes),
    ...[...languages].flatMap((entries) => Object.values(entries)),
  ]);
  return fontNamesInModels(models);
}

export type TextModel = CanvasShapeModel | ShapeLocaleOverride;

/** The fonts of shapes and overrides, those of their rich text included. */
function fontNamesInModels(models: Iterable<TextModel>): Set<string> {
  const names = new Set<string>();
  for (const model of models) {
    if (model.fontName) names.add(model.fontName);
    if (model.richText) for (const name of runFontNames(model)) names.add(name);
  }
  return names;
}

const knownRunFontNames = new WeakMap<TextModel, readonly string[]>();

/** Remembered, as every clean-up after a save asks. */
function runFontNames(model: TextModel): readonly string[] {
  let names = knownRunFontNames.get(model);
  if (!names) {
    const runs = RichText.decode(model.richText ?? "") ?? [];
    names = runs.flatMap((run) => run.fontName || []);
    knownRunFontNames.set(model, names);
  }
  return names;
}
