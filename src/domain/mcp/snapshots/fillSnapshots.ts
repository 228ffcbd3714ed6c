/** What paints shapes and backgrounds, as agents read it. */
import type { BackgroundPaint } from "#domain/document/fills/BackgroundFields.ts";
import type { BackgroundImageConfig } from "#domain/document/fills/BackgroundImageConfig.ts";
import { CodableColor } from "#domain/document/fills/CodableColor.ts";
import { Fill } from "#domain/document/fills/Fill.ts";
import type { GradientConfig } from "#domain/document/fills/GradientConfig.ts";
import { entriesOf } from "./entriesOf.ts";

/** The colour without its opacity. */
export function hexString(color: CodableColor): string {
  // A key such as "#FF880080" is cut to its first seven characters and lowercased, giving
  // "#ff8800". Colours that differ only past that point read the same.
  return CodableColor.hexKey(color).slice(0, "#RRGGBB".length).toLowerCase();
}

/**
 * The stops keep their order and lose their opacity in hexString. The angle and the centre are
 * both given whatever the type.
 */
export function gradient(config: GradientConfig) {
  return {
    type: config.gradientType,
    angle: config.angle,
    stops: config.stops.map(({ colorData, location }) => ({
      color: hexString(colorData),
      location,
    })),
    center_x: config.centerX,
    center_y: config.centerY,
  };
}

/**
 * Serves a row as well as a template that overrides it. The style tells which keys stand beside
 * it: one colour, one nested gradient, or the picture's keys laid flat.
 */
export function background(paint: BackgroundPaint) {
  const fill = Fill.ofBackground(paint);
  switch (fill.style) {
    case "color":
      return { style: fill.style, color: hexString(fill.color) };
    case "gradient":
      return { style: fill.style, gradient: gradient(fill.gradient) };
    case "image":
      return { style: fill.style, ...picture(fill.image) };
  }
}

/**
 * A language with neither a file nor artwork is left out of the overrides, because entriesOf drops
 * undefined.
 */
function picture(image: BackgroundImageConfig) {
  return {
    image_file: image.fileName,
    // Artwork has no file of its own.
    image_overrides: entriesOf(
      image.localeImages,
      ({ fileName, svgContent }) => fileName ?? (svgContent ? "svg" : undefined),
    ),
    image_fill_mode: image.fillMode,
    image_opacity: image.opacity,
  };
}
