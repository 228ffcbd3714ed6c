import type { Size } from "#domain/core/geometry.ts";
import { BackgroundImageConfig } from "#domain/document/BackgroundImageConfig.ts";
import { CodableColor } from "#domain/document/CodableColor.ts";
import type { BackgroundFields } from "#domain/document/records.ts";
import type { RenderResources } from "../RenderResources.ts";
import type { LoadedImage } from "../resources/LoadedImage.ts";
import { gradientStyle } from "./gradientStyle.ts";
import { paintImage } from "./paintImage.ts";

/** Only pictures are looked up. */
export type PictureResources = Pick<RenderResources, "image" | "svg">;

/**
 * Paints a fill over the box from (0, 0) to `size`. A picture lies over the background colour; a
 * language draws its own picture where it has one.
 */
export function paintBackground(
  context: CanvasRenderingContext2D,
  fill: Omit<BackgroundFields, "backgroundBlur">,
  size: Size,
  resources: PictureResources,
  localeCode?: string,
): void {
  context.fillStyle =
    fill.backgroundStyle === "gradient"
      ? gradientStyle(context, fill.gradientConfig, size)
      : CodableColor.css(fill.backgroundColor);
  context.fillRect(0, 0, size.width, size.height);
  if (fill.backgroundStyle !== "image") return;
  const picture = backgroundImage(fill.backgroundImageConfig, resources, localeCode);
  if (picture) paintImage(context, picture, fill.backgroundImageConfig, size);
}

/** The loaded picture of a picture fill. A file that isn't loaded gives none, markup or not. */
export function backgroundImage(
  config: BackgroundImageConfig,
  resources: PictureResources,
  localeCode?: string,
): LoadedImage | undefined {
  const { fileName, svgContent } = BackgroundImageConfig.source(config, localeCode);
  if (fileName) return resources.image(fileName);
  return svgContent ? resources.svg(svgContent) : undefined;
}
