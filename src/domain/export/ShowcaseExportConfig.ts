import type { JsonValue } from "../core/json.ts";
import { JsonObject } from "../core/JsonObject.ts";
import { jsonText } from "../core/jsonText.ts";
import { JsonWriter } from "../core/JsonWriter.ts";
import { DocumentEncoder } from "../document/DocumentEncoder.ts";
import { BACKGROUND_STYLES } from "../document/fills/BackgroundFields.ts";
import type { BackgroundPaint } from "../document/fills/BackgroundFields.ts";
import { BackgroundImageConfig } from "../document/fills/BackgroundImageConfig.ts";
import { CodableColor } from "../document/fills/CodableColor.ts";
import { GradientConfig } from "../document/fills/GradientConfig.ts";

/** How a showcase sheet looks; one set of settings for the whole application. */
export interface ShowcaseExportConfig extends BackgroundPaint {
  /** The gap between screenshots, in percent of their width. */
  readonly spacingPercent: number;
  /** The least margin at the sides, in percent of the screenshots' width; half above and below. */
  readonly paddingPercent: number;
  /** Measured in percent of the screenshots' height. */
  readonly cornerRadiusPercent: number;
  /** The sheet's width divided by its height. */
  readonly aspectRatio: number;
  /** The longest side of the picture, in pixels; 0 keeps the full size. */
  readonly maxOutputDimension: number;
}

export const ShowcaseExportConfig = {
  /** Names the picked background picture, which belongs to no project. */
  TRANSIENT_BACKGROUND_KEY: "__showcase_bg__",
  make,
  encode,
  decode,
};

function make(): ShowcaseExportConfig {
  return {
    backgroundStyle: "color",
    backgroundColor: CodableColor.make(0.88, 0.88, 0.88),
    gradientConfig: GradientConfig.make(),
    backgroundImageConfig: BackgroundImageConfig.make(),
    spacingPercent: 3,
    paddingPercent: 8,
    cornerRadiusPercent: 2.5,
    aspectRatio: 1.91,
    maxOutputDimension: 1600,
  };
}

/** The text of "ShowcaseSettings.json". */
function encode(config: ShowcaseExportConfig): string {
  return jsonText(
    new JsonWriter()
      .set("aspectRatio", config.aspectRatio)
      .set(
        "backgroundImageConfig",
        DocumentEncoder.backgroundImageConfig(config.backgroundImageConfig),
      )
      .set("backgroundStyle", config.backgroundStyle)
      .set("bgColor", CodableColor.hexKey(config.backgroundColor))
      .set("cornerRadiusPercent", config.cornerRadiusPercent)
      .set("gradientConfig", DocumentEncoder.gradientConfig(config.gradientConfig))
      .set("maxOutputDimension", config.maxOutputDimension)
      .set("paddingPercent", config.paddingPercent)
      .set("spacingPercent", config.spacingPercent)
      .finish({}),
  );
}

/** Nothing for a text that can't be read whole; the defaults then hold for every setting. */
function decode(text: string): ShowcaseExportConfig | undefined {
  try {
    return decodeObject(JSON.parse(text) as JsonValue);
  } catch {
    return undefined;
  }
}

function decodeObject(value: JsonValue): ShowcaseExportConfig {
  const object = new JsonObject(value, "ShowcaseExportConfig");
  const defaults = make();
  return {
    backgroundStyle:
      object.optEnum("backgroundStyle", BACKGROUND_STYLES) ?? defaults.backgroundStyle,
    backgroundColor: object.optObject("bgColor", CodableColor.decode) ?? defaults.backgroundColor,
    gradientConfig:
      object.optObject("gradientConfig", GradientConfig.decode) ?? defaults.gradientConfig,
    backgroundImageConfig:
      object.optObject("backgroundImageConfig", BackgroundImageConfig.decode) ??
      defaults.backgroundImageConfig,
    spacingPercent: object.optNumber("spacingPercent") ?? defaults.spacingPercent,
    paddingPercent: object.optNumber("paddingPercent") ?? defaults.paddingPercent,
    cornerRadiusPercent: object.optNumber("cornerRadiusPercent") ?? defaults.cornerRadiusPercent,
    aspectRatio: object.optNumber("aspectRatio") ?? defaults.aspectRatio,
    maxOutputDimension: object.optNumber("maxOutputDimension") ?? defaults.maxOutputDimension,
  };
}
