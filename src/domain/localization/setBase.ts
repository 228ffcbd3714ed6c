import { BackgroundImageConfig } from "../document/BackgroundImageConfig.ts";
import type { CanvasShapeModel } from "../document/CanvasShapeModel.ts";
import { LocaleState } from "../document/LocaleState.ts";
import type { ShapeLocaleOverride } from "../document/LocaleState.ts";
import { ProjectData } from "../document/ProjectData.ts";
import { LocaleService } from "./LocaleService.ts";
import { mapBackgroundConfigs, mapShapes } from "./mapRows.ts";
import { writeOverrides } from "./overrideWrites.ts";

/**
 * Makes another language the base: the rows take its look, and every other language keeps its own,
 * stored as what differs from the new base. All looks are read from the document as it was.
 */
export function setBase(data: ProjectData, code: string): ProjectData {
  const before = ProjectData.resolvedLocaleState(data);
  const promoted = before.locales.find((locale) => locale.code === code);
  if (!promoted || LocaleState.isBaseLocale(before, code)) return data;

  const codes = before.locales.map((locale) => locale.code);
  const rebased = codes.reduce((state, localeCode) => {
    return rebasedOverrides(state, localeCode, data, before, code);
  }, before);
  const rows = mapShapes(data.rows, (shape) => LocaleService.resolveShape(shape, code, before));
  return {
    ...data,
    rows: mapBackgroundConfigs(rows, (config) =>
      BackgroundImageConfig.rebasedLocaleImages(config, code, codes),
    ),
    localeState: {
      ...rebased,
      locales: [promoted, ...before.locales.filter((locale) => locale !== promoted)],
    },
  };
}

function rebasedOverrides(
  state: LocaleState,
  localeCode: string,
  { rows }: ProjectData,
  before: LocaleState,
  newBase: string,
): LocaleState {
  const writtenKeys = new Set<string>();
  return writeOverrides(state, localeCode, (entries) => {
    for (const shape of rows.flatMap((row) => row.shapes)) {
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
            );
      entries.split(shape.id, textKey, override, writesText);
    }
  });
}

/** A text of its own drops the base's runs, so a look that has the very same runs stores them too. */
function overrideKeepingRuns(
  base: CanvasShapeModel,
  look: CanvasShapeModel,
): ShapeLocaleOverride | undefined {
  const override = LocaleService.makeOverride(base, look);
  return override?.text !== undefined && look.richText !== undefined
    ? { ...override, richText: look.richText }
    : override;
}
