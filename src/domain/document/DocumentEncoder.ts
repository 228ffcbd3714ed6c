import type { JsonRecord } from "../core/json.ts";
import { jsonText } from "../core/jsonText.ts";
import { JsonWriter } from "../core/JsonWriter.ts";
import { BackgroundImageConfig } from "./BackgroundImageConfig.ts";
import { CodableColor } from "./CodableColor.ts";
import { encodeGradient, encodeImageConfig, unless } from "./encodeFills.ts";
import { encodeLocaleState } from "./encodeLocaleState.ts";
import { encodeShape } from "./encodeShape.ts";
import { GradientConfig } from "./GradientConfig.ts";
import type {
  BackgroundFields,
  ProjectData,
  ScreenshotRow,
  ScreenshotTemplate,
} from "./records.ts";

/**
 * Writes the records of a document in their stored form, as the `decode` of each record's
 * namespace reads it. Equal documents give equal texts.
 */
export const DocumentEncoder = {
  projectJson,
  projectData,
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
    .set("r", document.rows.map(encodeRow))
    .opt("ls", localeState && encodeLocaleState(localeState))
    .set("m", document.modifiedAt)
    .opt("n", document.name)
    .when(palette.length > 0, "pal", () => palette.map(CodableColor.hexKey))
    .finish(document);
}

function encodeRow(row: ScreenshotRow): JsonRecord {
  return withBackground(new JsonWriter(), row)
    .set("id", row.id)
    .set("l", row.label)
    .set("tp", row.templates.map(encodeTemplate))
    .set("tw", row.templateWidth)
    .set("th", row.templateHeight)
    .set("ddbc", CodableColor.hexKey(row.defaultDeviceBodyColorData))
    .set("ddc", row.defaultDeviceCategory ?? null)
    .opt("span", unless(false, row.spanBackgroundAcrossRow))
    .opt("ddfi", row.defaultDeviceFrameId)
    .when(row.hiddenShapeTypes.length > 0, "hst", () => row.hiddenShapeTypes)
    .opt("sb", unless(true, row.showBorders))
    .set("s", row.shapes.map(encodeShape))
    .opt("lm", unless(false, row.isLabelManuallySet))
    .opt("col", unless(false, row.isCollapsed))
    .opt("exasc", unless(false, row.excludeFromAppStoreConnect))
    .finish(row);
}

function encodeTemplate(template: ScreenshotTemplate): JsonRecord {
  return withBackground(new JsonWriter(), template)
    .set("id", template.id)
    .opt("ob", unless(false, template.overrideBackground))
    .finish(template);
}

function withBackground(writer: JsonWriter, background: BackgroundFields): JsonWriter {
  const { gradientConfig, backgroundImageConfig } = background;
  return writer
    .set("bgc", CodableColor.hexKey(background.backgroundColor))
    .opt("bgs", unless("color", background.backgroundStyle))
    .unlessDefault("gc", gradientConfig, GradientConfig.isVisuallyDefault, encodeGradient)
    .unlessDefault(
      "bgic",
      backgroundImageConfig,
      BackgroundImageConfig.isDefault,
      encodeImageConfig,
    )
    .opt("bgbl", unless(0, background.backgroundBlur));
}
