import type { JsonValue, Stored } from "#domain/core/json.ts";
import { JsonObject } from "#domain/core/JsonObject.ts";
import { newId } from "#domain/core/newId.ts";
import type { BackgroundFields } from "../fills/BackgroundFields.ts";
import { BACKGROUND_STYLES } from "../fills/BackgroundFields.ts";
import { BackgroundImageConfig } from "../fills/BackgroundImageConfig.ts";
import { CodableColor } from "../fills/CodableColor.ts";
import { GradientConfig } from "../fills/GradientConfig.ts";

export interface ScreenshotTemplate extends BackgroundFields, Stored {
  readonly id: string;
  /** While false the row's background shows and the fields here only keep their values. */
  readonly overrideBackground: boolean;
}

export const ScreenshotTemplate = { make, decode };

/** Given to new screenshots in turn. */
export const TEMPLATE_COLORS: readonly CodableColor[] = [
  [0, 122, 255],
  [175, 82, 222],
  [255, 149, 0],
  [52, 199, 89],
  [255, 45, 85],
  [48, 176, 199],
].map(([red = 0, green = 0, blue = 0]) => CodableColor.make(red / 255, green / 255, blue / 255));

/** A new screenshot for a row that has `count` already. */
function make(count: number): ScreenshotTemplate {
  return {
    id: newId(),
    backgroundColor: TEMPLATE_COLORS[count % TEMPLATE_COLORS.length]!,
    overrideBackground: false,
    backgroundStyle: "color",
    gradientConfig: GradientConfig.make(),
    backgroundImageConfig: BackgroundImageConfig.make(),
    backgroundBlur: 0,
  };
}

function decode(value: JsonValue): ScreenshotTemplate {
  const object = new JsonObject(value, "ScreenshotTemplate");
  return object.withUnknownKeys({
    id: object.string("id"),
    backgroundColor: CodableColor.decode(object.get("bgc")),
    overrideBackground: object.optBool("ob") ?? false,
    backgroundStyle: object.optEnum("bgs", BACKGROUND_STYLES) ?? "color",
    gradientConfig: object.optObject("gc", GradientConfig.decode) ?? GradientConfig.make(),
    backgroundImageConfig:
      object.optObject("bgic", BackgroundImageConfig.decode) ?? BackgroundImageConfig.make(),
    backgroundBlur: object.optNumber("bgbl") ?? 0,
  });
}
