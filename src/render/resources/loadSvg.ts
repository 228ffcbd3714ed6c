import type { Size } from "#domain/core/geometry.ts";
import { SvgContent } from "#domain/document/shapes/SvgContent.ts";
import type { LoadedImage } from "./LoadedImage.ts";
import { loadImage } from "./loadImage.ts";
import { svgAddress } from "./svgAddress.ts";

/** Markup that draws, with the size that its artwork takes. */
export interface RenderableSvg {
  readonly markup: string;
  readonly size: Size;
}

/** Decodes SVG markup, as large as its view box says; nothing when it doesn't draw. */
export async function loadSvg(markup: string): Promise<LoadedImage | undefined> {
  const address = svgAddress(markup);
  const image = address === undefined ? undefined : await loadImage(address);
  const viewBox = SvgContent.viewBoxSize(markup);
  if (!image || !viewBox || viewBox.width <= 0 || viewBox.height <= 0) return image;
  return image.width > 0 && statesWidth(markup) ? image : { ...image, ...viewBox };
}

/** The markup as the canvas will draw it, cleaned; nothing when it won't draw. */
export async function renderableSvg(markup: string): Promise<RenderableSvg | undefined> {
  const cleaned = SvgContent.sanitize(markup);
  const image = await loadSvg(cleaned);
  return image && { markup: cleaned, size: SvgContent.naturalSize(cleaned, image) };
}

function statesWidth(markup: string): boolean {
  // Only the first tag counts: each further one would search the whole rest.
  const [tag = ""] = /<svg\b[^>]*/i.exec(markup) ?? [];
  return /\swidth\s*=/i.test(tag);
}
