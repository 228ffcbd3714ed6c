import { BackgroundImageConfig } from "../document/fills/BackgroundImageConfig.ts";
import { LocaleState } from "../document/LocaleState.ts";
import type { ShapeLocaleOverride } from "../document/LocaleState.ts";
import { ProjectData } from "../document/ProjectData.ts";
import type { CanvasShapeModel } from "../document/shapes/CanvasShapeModel.ts";
import type { StoredOverrideField } from "./LocaleOverrideField.ts";
import { LocaleService } from "./LocaleService.ts";
import { mapBackgroundConfigs, mapShapes } from "./mapRows.ts";
import { writeOverrides } from "./overrideWrites.ts";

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
      // Of the shapes that share a string, the first one writes its translations.
      const textKey = LocaleService.textTranslationKey(shape);
      const writesText = textKey === shape.id || !writtenKeys.has(textKey);
      writtenKeys.add(textKey);
      const override =
        localeCode === newBase
          ? undefined
          : overrideKeepingRuns(
              LocaleService.resolveShape(shape, newBase, before),
              LocaleService.resolveShape(shape, localeCode, before),
              ownFields(shape, localeCode, before),
            );
      entries.split(shape.id, textKey, override, writesText);
    }
  });
}

const ALL_CONTENT = ["text", "richText", "overrideImageFileName", "imageCrop"] as const;

function ownFields(
  shape: CanvasShapeModel,
  localeCode: string,
  before: LocaleState,
): ReadonlySet<StoredOverrideField> {
  if (LocaleState.isBaseLocale(before, localeCode)) return new Set(ALL_CONTENT);
  const override = LocaleService.mergedOverride(shape, localeCode, before);
  return new Set(Object.keys(override) as StoredOverrideField[]);
}

/** A text of its own drops the base's runs, so a look that has the very same runs stores them too. */
function overrideKeepingRuns(
  base: CanvasShapeModel,
  look: CanvasShapeModel,
  own: ReadonlySet<StoredOverrideField>,
): ShapeLocaleOverride | undefined {
  const override = LocaleService.makeOverride(base, look, own);
  return override?.text !== undefined && look.richText !== undefined
    ? { ...override, richText: look.richText }
    : override;
}
