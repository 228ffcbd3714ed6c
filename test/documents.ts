/** Small documents for tests: every field that a test doesn't name has a plain value. */
import { newId } from "#domain/core/newId.ts";
import { StringMap } from "#domain/core/StringMap.ts";
import { CodableColor } from "#domain/document/fills/CodableColor.ts";
import type { LocaleState, LocaleOverrides } from "#domain/document/LocaleState.ts";
import type { ProjectData } from "#domain/document/ProjectData.ts";
import { ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";
import { ScreenshotTemplate } from "#domain/document/rows/ScreenshotTemplate.ts";
import { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";

/** A white rectangle of 100 by 100 at the row's corner. */
export function makeShape(fields: Partial<CanvasShapeModel> = {}): CanvasShapeModel {
  return CanvasShapeModel.make({
    id: newId(),
    type: "rectangle",
    x: 0,
    y: 0,
    width: 100,
    height: 100,
    colorData: CodableColor.white,
    ...fields,
  });
}

/** Three screenshots of 1000 by 2000, named "row", unless the fields say otherwise. */
export function makeRow(
  fields: Partial<ScreenshotRow> & { readonly templateCount?: number } = {},
): ScreenshotRow {
  const { templateCount = 3, ...given } = fields;
  return ScreenshotRow.make({
    id: "row",
    label: "Row",
    templates: Array.from({ length: templateCount }, (_, index) => ScreenshotTemplate.make(index)),
    templateWidth: 1000,
    templateHeight: 2000,
    backgroundColor: CodableColor.white,
    ...given,
  });
}

export function makeDocument(
  rows: readonly ScreenshotRow[],
  localeState?: LocaleState,
): ProjectData {
  return { rows, localeState, modifiedAt: 0, palette: [] };
}

/** Languages named by their codes, the first being the base and, unless told, the active one. */
export function makeLocaleState(
  codes: readonly string[],
  overrides: Readonly<Record<string, LocaleOverrides>> = {},
  activeLocaleCode = codes[0] ?? "en",
): LocaleState {
  return {
    locales: codes.map((code) => ({ code, label: code })),
    activeLocaleCode,
    overrides: StringMap.from(
      Object.entries(overrides).map(([code, entries]) => [
        code,
        StringMap.from(Object.entries(entries)),
      ]),
    ),
  };
}
