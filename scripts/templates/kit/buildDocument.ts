import { StringMap } from "#domain/core/StringMap.ts";
import { CodableColor } from "#domain/document/fills/CodableColor.ts";
import type { LocaleState, ShapeLocaleOverride } from "#domain/document/LocaleState.ts";
import type { ProjectData } from "#domain/document/ProjectData.ts";
import type { ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";
import type { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import { LOCALE_PRESETS } from "#domain/localization/localePresets.ts";
import type { TemplateDesign } from "../TemplateDesign.ts";
import { pictureFileName } from "./pictureFileName.ts";
import { backgroundFields, rowLabel, type RowDesign } from "./rows.ts";
import { seededId } from "./seededId.ts";
import type { ShapeDesign } from "./shapes.ts";

/** The document of a template, equal for equal designs: ids follow from places. */
export function buildDocument(design: TemplateDesign): ProjectData {
  return {
    rows: design.rows.map((row, index) => buildRow(design, row, `${design.name} row ${index}`)),
    ...(design.languages.length > 1 && { localeState: buildLocaleState(design) }),
    modifiedAt: 0,
    palette: [],
  };
}

function buildRow(design: TemplateDesign, row: RowDesign, seed: string): ScreenshotRow {
  return {
    id: seededId(seed),
    label: rowLabel(row),
    templates: Array.from({ length: row.count }, (_, index) => {
      const ground = row.grounds?.[index];
      return {
        id: seededId(`${seed} screenshot ${index}`),
        ...backgroundFields(ground ?? "#FFFFFF"),
        overrideBackground: ground !== undefined,
      };
    }),
    templateWidth: row.width,
    templateHeight: row.height,
    defaultDeviceBodyColorData: CodableColor.black,
    defaultDeviceCategory: row.device,
    ...backgroundFields(row.background, row.blur),
    spanBackgroundAcrossRow: row.spans === true,
    ...(row.frame && { defaultDeviceFrameId: row.frame }),
    hiddenShapeTypes: [],
    showBorders: true,
    shapes: row.shapes.map((shape, index) =>
      buildShape(design, shape, shapeId(design, row, index)),
    ),
    isLabelManuallySet: row.label !== undefined,
    isCollapsed: false,
    excludeFromAppStoreConnect: false,
  };
}

function shapeId({ name, rows }: TemplateDesign, row: RowDesign, index: number): string {
  return seededId(`${name} row ${rows.indexOf(row)} shape ${index}`);
}

function buildShape(design: TemplateDesign, shape: ShapeDesign, id: string): CanvasShapeModel {
  const { model, picture } = shape;
  if (picture === undefined) return { id, ...model };
  if (!design.pictures[picture]) throw new Error(`${design.name} has no picture "${picture}"`);
  const fileName = pictureFileName(design, picture, design.languages[0]!);
  return model.type === "device"
    ? { id, ...model, screenshotFileName: fileName }
    : { id, ...model, imageFileName: fileName };
}

function buildLocaleState(design: TemplateDesign): LocaleState {
  const [base, ...others] = design.languages;
  return {
    locales: design.languages.map((code) => LOCALE_PRESETS.find((preset) => preset.code === code)!),
    activeLocaleCode: base!,
    overrides: StringMap.from(others.map((code) => [code, buildOverrides(design, code)])),
  };
}

/** Looks stand under the shape's id, texts under the key that they share. */
function buildOverrides(design: TemplateDesign, code: string): Record<string, ShapeLocaleOverride> {
  const found = new Map<string, ShapeLocaleOverride>();
  const add = (key: string, override: ShapeLocaleOverride) => {
    if (Object.keys(override).length > 0) found.set(key, { ...found.get(key), ...override });
  };
  for (const row of design.rows) {
    for (const [index, shape] of row.shapes.entries()) {
      const id = shapeId(design, row, index);
      const { text, richText, ...look } = shape.inLanguage?.(code) ?? {};
      add(shape.model.translationKey ?? id, {
        ...(text !== undefined && { text }),
        ...(richText !== undefined && { richText }),
      });
      add(id, { ...look, ...pictureOverride(design, shape, code) });
    }
  }
  return StringMap.from(found);
}

function pictureOverride(
  design: TemplateDesign,
  { picture }: ShapeDesign,
  code: string,
): ShapeLocaleOverride {
  if (picture === undefined) return {};
  const own = pictureFileName(design, picture, code);
  const base = pictureFileName(design, picture, design.languages[0]!);
  return own === base ? {} : { overrideImageFileName: own };
}
