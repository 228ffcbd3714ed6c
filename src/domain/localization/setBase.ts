import { BackgroundImageConfig } from "../document/fills/BackgroundImageConfig.ts";
import { LocaleState } from "../document/LocaleState.ts";
import { ProjectData } from "../document/ProjectData.ts";
import type { CanvasShapeModel } from "../document/shapes/CanvasShapeModel.ts";
import type { StoredOverrideField } from "./overrides/LocaleOverrideField.ts";
import { LocaleService } from "./LocaleService.ts";
import { mapBackgroundConfigs, mapShapes } from "./mapRows.ts";
import { writeOverrides } from "./overrides/overrideWrites.ts";

/**
 * Makes another language the base: the rows take its look, and every other language keeps its own,
 * stored as what differs from the new base. All looks are read from the document as it was.
 */
export function setBase(data: ProjectData, code: string): ProjectData {
  const before = ProjectData.resolvedLocaleState(data);
  const codes = before.locales.map((locale) => locale.code);
  const localeState = rebasedLanguages(
    data.rows.flatMap((row) => row.shapes),
    before,
    code,
  );
  if (localeState === before) return data;
  const rows = mapShapes(data.rows, (shape) => LocaleService.resolveShape(shape, code, before));
  return {
    ...data,
    rows: mapBackgroundConfigs(rows, (config) =>
      BackgroundImageConfig.rebasedLocaleImages(config, code, codes),
    ),
    localeState,
  };
}

/**
 * The languages with another one first, for shapes that are about to take its look. What a language
 * had of its own stays so where it equals the new base, as do all texts and pictures of the old one:
 * translating the new base must not write over them.
 */
export function rebasedLanguages(
  shapes: readonly CanvasShapeModel[],
  before: LocaleState,
  code: string,
): LocaleState {
  const promoted = before.locales.find((locale) => locale.code === code);
  if (!promoted || LocaleState.isBaseLocale(before, code)) return before;
  const rebased = before.locales.reduce(
    (state, locale) => rebasedOverrides(state, locale.code, shapes, before, code),
    before,
  );
  const others = before.locales.filter((locale) => locale !== promoted);
  return { ...rebased, locales: [promoted, ...others] };
}

function rebasedOverrides(
  state: LocaleState,
  localeCode: string,
  shapes: readonly CanvasShapeModel[],
  before: LocaleState,
  newBase: string,
): LocaleState {
  const writtenKeys = new Set<string>();
  return writeOverrides(state, localeCode, (entries) => {
    for (const shape of shapes) {
      const base = LocaleService.resolveShape(shape, newBase, before);
      const look = LocaleService.resolveShape(shape, localeCode, before);
      const override =
        localeCode === newBase
          ? {}
          : (LocaleService.makeOverride(base, look, ownFields(shape, localeCode, before)) ?? {});
      // Of the shapes that share a string, the first one writes its translations.
      const textKey = LocaleService.textTranslationKey(shape);
      entries.write(base, override, writtenKeys.has(textKey) ? undefined : override);
      writtenKeys.add(textKey);
    }
  });
}

const ALL_CONTENT = ["text", "overrideImageFileName", "imageCrop"] as const;

function ownFields(
  shape: CanvasShapeModel,
  localeCode: string,
  before: LocaleState,
): ReadonlySet<StoredOverrideField> {
  if (LocaleState.isBaseLocale(before, localeCode)) return new Set(ALL_CONTENT);
  const override = LocaleService.mergedOverride(shape, localeCode, before);
  return new Set(Object.keys(override) as StoredOverrideField[]);
}
