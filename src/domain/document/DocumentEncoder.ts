import type { JsonRecord } from "../core/json.ts";
import { jsonText, listText, objectText, textOnce } from "../core/jsonText.ts";
import { JsonWriter } from "../core/JsonWriter.ts";
import { BackgroundImageConfig } from "./fills/BackgroundImageConfig.ts";
import { CodableColor } from "./fills/CodableColor.ts";
import { encodeGradient, encodeImageConfig, unless } from "./fills/encodeFills.ts";
import { GradientConfig } from "./fills/GradientConfig.ts";
import { localeStateJson } from "./localeStateJson.ts";
import type { ProjectData } from "./ProjectData.ts";
import type { ScreenshotRow } from "./rows/ScreenshotRow.ts";
import type { ScreenshotTemplate } from "./rows/ScreenshotTemplate.ts";
import { encodeShape } from "./shapes/encodeShape.ts";

const { isDefault: isDefaultImageConfig } = BackgroundImageConfig;
const { isVisuallyDefault: isDefaultGradient } = GradientConfig;

const rowJson = textOnce((row: ScreenshotRow) => jsonText(encodeRow(row)));

/**
 * Writes the records of a document in their stored form, as the `decode` of each record's
 * namespace reads it. Equal documents give equal texts.
 */
export const DocumentEncoder = {
  projectJson,
  rowJson,
  shape: encodeShape,
  localeStateJson,
  gradientConfig: encodeGradient,
  backgroundImageConfig: encodeImageConfig,
};

/** The text of "project.json". A save writes only the rows and languages that have changed. */
function projectJson(document: ProjectData): string {
  const { localeState, palette, rows } = document;
  const others = new JsonWriter()
    .set("m", document.modifiedAt)
    .opt("n", document.name)
    .when(palette.length > 0, "pal", () => palette.map(CodableColor.hexKey))
    .finish(document);
  const languages = localeState && { ls: localeStateJson(localeState) };
  return objectText({ ...languages, r: listText(rows.map(rowJson)) }, others);
}

function encodeRow(row: ScreenshotRow): JsonRecord {
  return new JsonWriter()
    .opt("bgbl", unless(0, row.backgroundBlur))
    .set("bgc", CodableColor.hexKey(row.backgroundColor))
    .unlessDefault("bgic", row.backgroundImageConfig, isDefaultImageConfig, encodeImageConfig)
    .opt("bgs", unless("color", row.backgroundStyle))
    .opt("col", unless(false, row.isCollapsed))
    .set("ddbc", CodableColor.hexKey(row.defaultDeviceBodyColorData))
    .set("ddc", row.defaultDeviceCategory ?? null)
    .opt("ddfi", row.defaultDeviceFrameId)
    .opt("exasc", unless(false, row.excludeFromAppStoreConnect))
    .unlessDefault("gc", row.gradientConfig, isDefaultGradient, encodeGradient)
    .when(row.hiddenShapeTypes.length > 0, "hst", () => row.hiddenShapeTypes)
    .set("id", row.id)
    .set("l", row.label)
    .opt("lm", unless(false, row.isLabelManuallySet))
    .set("s", row.shapes.map(encodeShape))
    .opt("sb", unless(true, row.showBorders))
    .opt("span", unless(false, row.spanBackgroundAcrossRow))
    .set("th", row.templateHeight)
    .set("tp", row.templates.map(encodeTemplate))
    .set("tw", row.templateWidth)
    .finish(row);
}

function encodeTemplate(template: ScreenshotTemplate): JsonRecord {
  return new JsonWriter()
    .opt("bgbl", unless(0, template.backgroundBlur))
    .set("bgc", CodableColor.hexKey(template.backgroundColor))
    .unlessDefault("bgic", template.backgroundImageConfig, isDefaultImageConfig, encodeImageConfig)
    .opt("bgs", unless("color", template.backgroundStyle))
    .unlessDefault("gc", template.gradientConfig, isDefaultGradient, encodeGradient)
    .set("id", template.id)
    .opt("ob", unless(false, template.overrideBackground))
    .finish(template);
}
