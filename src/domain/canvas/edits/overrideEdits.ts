/** What languages store for the shapes of a document: sweeping it and taking it back. */
import { LocaleState } from "#domain/document/LocaleState.ts";
import type { ShapeLocaleOverride } from "#domain/document/LocaleState.ts";
import { ProjectData } from "#domain/document/ProjectData.ts";
import type { ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";
import type { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import type { LocaleOverrideField } from "#domain/localization/overrides/LocaleOverrideField.ts";
import { LocaleService } from "#domain/localization/LocaleService.ts";
import { withTextContent } from "#domain/localization/overrides/overrideEntry.ts";
import { takingBack } from "#domain/localization/overrides/takingBack.ts";
import {
  writeAllOverrides,
  writeOverrides,
} from "#domain/localization/overrides/overrideWrites.ts";
import { withLocaleState } from "./editRow.ts";

/** The document without the overrides that nothing uses once those shapes are gone. */
export function withoutOrphans(data: ProjectData, removed: ReadonlySet<string>): ProjectData {
  if (!data.localeState) return data;
  const state = cleanupOrphanedTranslationOverrides(data.rows, data.localeState, removed);
  return withLocaleState(data, data.localeState, state);
}

/**
 * Drops the entries that no shape of the rows uses, and those of the removed shapes. Where a removed
 * shape's id still names the string of another text, the entry keeps its texts.
 */
function cleanupOrphanedTranslationOverrides(
  rows: readonly ScreenshotRow[],
  state: LocaleState,
  removed: ReadonlySet<string>,
): LocaleState {
  const shapes = rows.flatMap((row) => row.shapes);
  const ids = new Set(shapes.map((shape) => shape.id));
  const textKeys = new Set(shapes.filter(isText).map(LocaleService.textTranslationKey));
  const swept = LocaleService.keepingOverrideKeys(
    state,
    (key) => ids.has(key) || textKeys.has(key),
  );
  const stillShown = [...removed].filter((id) => textKeys.has(id));
  if (stillShown.length === 0) return swept;
  return writeAllOverrides(swept, (entries) => {
    for (const id of stillShown) entries.replace(id, textsOf(entries.entry(id)));
  });
}

function isText(shape: CanvasShapeModel): boolean {
  return shape.type === "text";
}

function textsOf(override: ShapeLocaleOverride = {}): ShapeLocaleOverride {
  return withTextContent({}, override);
}

/** The text keys of all text shapes but those given. */
function translationKeysInUse(
  data: ProjectData,
  excluding: ReadonlySet<string>,
): ReadonlySet<string> {
  const others = data.rows
    .flatMap((row) => row.shapes)
    .filter((shape) => isText(shape) && !excluding.has(shape.id));
  return new Set(others.map(LocaleService.textTranslationKey));
}

/**
 * Takes back what the language being viewed changes of the shapes. A shared translation stays while
 * a shape outside the selection shows it.
 */
export function resetLocaleOverrides(
  data: ProjectData,
  rowId: string,
  ids: ReadonlySet<string>,
): ProjectData {
  const row = ProjectData.row(data, rowId);
  const before = ProjectData.resolvedLocaleState(data);
  const language = before.activeLocaleCode;
  if (!row || LocaleState.isBaseLocale(before)) return data;

  const keysInUse = translationKeysInUse(data, ids);
  const state = writeOverrides(before, language, (entries) => {
    for (const shape of row.shapes) {
      if (!ids.has(shape.id)) continue;
      const key = LocaleService.textTranslationKey(shape);
      if (!keysInUse.has(key)) entries.set(key, withTextContent(entries.entry(key) ?? {}, {}));
      const own = entries.entry(shape.id);
      entries.replace(shape.id, keysInUse.has(shape.id) ? textsOf(own) : undefined);
    }
  });
  return withLocaleState(data, before, state);
}

/** Takes back one property; the text of a shared string goes for every shape that shows it. */
export function clearLocaleOverrideField(
  data: ProjectData,
  rowId: string,
  shapeId: string,
  field: LocaleOverrideField,
  localeCode?: string,
): ProjectData {
  const shape = ProjectData.row(data, rowId)?.shapes.find((other) => other.id === shapeId);
  const before = ProjectData.resolvedLocaleState(data);
  const language = localeCode ?? before.activeLocaleCode;
  if (!shape || LocaleState.isBaseLocale(before, language)) return data;

  const state = writeOverrides(before, language, (entries) => {
    const own = entries.of(shape);
    const rest = takingBack(shape, own, field);
    if (rest !== own) entries.write(shape, rest, field === "text" ? rest : undefined);
  });
  return withLocaleState(data, before, state);
}
