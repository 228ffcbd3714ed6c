import type { JsonRecord } from "../core/json.ts";
import { jsonText } from "../core/jsonText.ts";
import { JsonWriter } from "../core/JsonWriter.ts";
import { BackgroundImageConfig } from "./BackgroundImageConfig.ts";
import { CodableColor } from "./CodableColor.ts";
import { encodeGradient, encodeImageConfig, unless } from "./encodeFills.ts";
import { encodeLocaleState } from "./encodeLocaleState.ts";
import { encodeShape } from "./encodeShape.ts";
import { GradientConfig } from "./GradientConfig.ts";
import type { ProjectData, ScreenshotRow, ScreenshotTemplate } from "./records.ts";

const { isDefault: isDefaultImageConfig } = BackgroundImageConfig;
const { isVisuallyDefault: isDefaultGradient } = GradientConfig;

/**
 * Writes the records of a document in their stored form, as the `decode` of each record's
 * namespace reads it. Equal documents give equal texts.
 */
export const DocumentEncoder = {
  projectJson,
  row: encodeRow,
  shape: encodeShape,
  localeState: encodeLocaleState,
  gradientConfig: encodeGradient,
  backgroundImageConfig: encodeImageConfig,
};

/** The text of "project.json". */
function projectJson(document: ProjectData): string {
  return jsonText(projectData(document));
}

function projectData(document: ProjectData): JsonRecord {
  const { localeState, palette } = document;
  return new JsonWriter()
    .opt("ls", localeState && encodeLocaleState(localeState))
    .set("m", document.modifiedAt)
    .opt("n", document.name)
    .when(palette.length > 0, "pal", () => palette.map(CodableColor.hexKey))
    .set("r", document.rows.map(encodeRow))
    .finish(document);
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
