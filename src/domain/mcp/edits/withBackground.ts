import { DocumentEditing } from "#domain/canvas/DocumentEditing.ts";
import { clamp } from "#domain/core/numbers.ts";
import {
  BackgroundImageConfig,
  IMAGE_FILL_MODES,
} from "#domain/document/fills/BackgroundImageConfig.ts";
import { Fill } from "#domain/document/fills/Fill.ts";
import type { ProjectData } from "#domain/document/ProjectData.ts";
import { type ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";
import { type ScreenshotTemplate } from "#domain/document/rows/ScreenshotTemplate.ts";
import type { MCPArguments } from "../MCPArguments.ts";
import { MCPToolError } from "../MCPToolError.ts";
import { backgroundProperties } from "../tools/sharedProperties.ts";
import { requirePicture } from "./editFiles.ts";
import { imageLocale } from "./editTargets.ts";
import { given } from "./given.ts";
import type { MCPEditContext } from "./MCPEdit.ts";
import { parseGradient } from "./parseGradient.ts";

export function hasBackgroundArguments(args: MCPArguments): boolean {
  return Object.keys(backgroundProperties).some((key) => args.has(key));
}

/** Of several styles the last one shows: a picture over a gradient over a colour. */
export function withBackground<Owner extends ScreenshotRow | ScreenshotTemplate>(
  args: MCPArguments,
  owner: Owner,
  data: ProjectData,
  context: MCPEditContext,
): Owner {
  let painted = owner;
  const color = args.color("background_color");
  if (color) painted = Fill.ontoBackground(painted, { style: "color", color });
  const gradient = parseGradient(args, "background_gradient");
  if (gradient) painted = Fill.ontoBackground(painted, { style: "gradient", gradient });
  painted = withPicture(args, painted, data, context);

  const opacity = args.number("background_image_opacity");
  const blur = args.number("background_blur");
  return {
    ...painted,
    backgroundImageConfig: {
      ...painted.backgroundImageConfig,
      ...given({
        fillMode: args.oneOf("background_fill_mode", IMAGE_FILL_MODES),
        opacity: opacity === undefined ? undefined : clamp(opacity, 0, 1),
      }),
    },
    ...given({ backgroundBlur: blur === undefined ? undefined : Math.max(0, blur) }),
  };
}

function withPicture<Owner extends ScreenshotRow | ScreenshotTemplate>(
  args: MCPArguments,
  owner: Owner,
  data: ProjectData,
  context: MCPEditContext,
): Owner {
  if (!args.has("background_image_path")) {
    if (!args.has("background_image_locale")) return owner;
    const why = "only meaningful with background_image_path";
    throw MCPToolError.invalidArgument("background_image_locale", why);
  }
  const { path } = requirePicture(args, "background_image_path", context);
  const localeCode = imageLocale(args, data, "background_image_locale");
  const fileName = DocumentEditing.backgroundImageFileName();
  context.staged.push({ fileName, path });
  return {
    ...owner,
    backgroundStyle: "image",
    backgroundImageConfig: BackgroundImageConfig.withSource(
      owner.backgroundImageConfig,
      { fileName },
      localeCode,
    ),
  };
}
