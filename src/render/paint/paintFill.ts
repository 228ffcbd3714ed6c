import type { Size } from "#domain/core/geometry.ts";
import type { BackgroundImageSource } from "#domain/document/fills/BackgroundImageConfig.ts";
import { CodableColor } from "#domain/document/fills/CodableColor.ts";
import { Fill } from "#domain/document/fills/Fill.ts";
import type { DrawingContext } from "../DrawingContext.ts";
import type { PictureResources } from "../RenderResources.ts";
import type { LoadedImage } from "../resources/LoadedImage.ts";
import { drawWithin } from "./drawWithin.ts";
import { gradientStyle } from "./gradientStyle.ts";
import { paintImage } from "./paintImage.ts";

interface FillPlace {
  /** The part of the box that is painted; all of it when absent. */
  readonly body?: Path2D;
  /** The language whose own picture is drawn, where the fill has one. */
  readonly localeCode?: string;
}

/** Paints a fill, which is laid over the whole box from (0, 0) to `size`. */
export function paintFill(
  context: DrawingContext,
  fill: Fill,
  size: Size,
  resources: PictureResources,
  { body, localeCode }: FillPlace = {},
): void {
  context.fillStyle = groundStyle(context, fill, size);
  if (body) context.fill(body);
  else context.fillRect(0, 0, size.width, size.height);

  const picture = loadedPicture(Fill.picture(fill, localeCode), resources);
  if (fill.style !== "image" || !picture) return;
  const box = { x: 0, y: 0, ...size };
  if (body) {
    drawWithin(context, body, box, (layer) => paintImage(layer, picture, fill.image, size));
    return;
  }
  context.save();
  context.beginPath();
  context.rect(0, 0, size.width, size.height);
  context.clip();
  paintImage(context, picture, fill.image, size);
  context.restore();
}

/** The colour or gradient of a fill, without the picture: all that glyphs show of it. */
export function groundStyle(
  context: DrawingContext,
  fill: Fill,
  size: Size,
): string | CanvasGradient {
  return fill.style === "gradient"
    ? gradientStyle(context, fill.gradient, size)
    : CodableColor.css(fill.color);
}

/** A file that isn't loaded gives none, markup or not. */
function loadedPicture(
  { fileName, svgContent }: BackgroundImageSource,
  resources: PictureResources,
): LoadedImage | undefined {
  if (fileName) return resources.image(fileName);
  return svgContent ? resources.svg(svgContent) : undefined;
}
