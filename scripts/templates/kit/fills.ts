/*
 * Converts the short notations of a design, such as hex texts, gradient stops and SVG markup, into
 * the colour, gradient and image values of the document. Colours and drawings that can't be used
 * throw at once, so a bad design fails while it is built. Paints of each kind end in paintFields,
 * which reduces them to one style with a colour and, where needed, a gradient or picture.
 */
import type { BackgroundStyle } from "#domain/document/fills/BackgroundFields.ts";
import { BackgroundImageConfig } from "#domain/document/fills/BackgroundImageConfig.ts";
import { CodableColor } from "#domain/document/fills/CodableColor.ts";
import type { GradientConfig, GradientType } from "#domain/document/fills/GradientConfig.ts";
import { SvgContent } from "#domain/document/shapes/SvgContent.ts";
import { seededId } from "./seededId.ts";

/** "#RRGGBB" or "#RRGGBBAA". */
export type Hex = `#${string}`;

/** A colour, a gradient or a drawn picture. */
export type Paint = Hex | GradientConfig | SvgPaint;

interface SvgPaint {
  readonly svg: string;
  /** Takes the shape of its place, where others are cut to it. */
  readonly stretches?: boolean;
}

interface PaintFields {
  readonly style: BackgroundStyle;
  readonly color: CodableColor;
  readonly gradient?: GradientConfig;
  readonly picture?: BackgroundImageConfig;
}

export function color(hex: Hex): CodableColor {
  const parsed = CodableColor.fromHex(hex);
  if (!parsed) throw new Error(`Not a colour: ${hex}`);
  return parsed;
}

/** Stops are evenly spaced, or stand where a pair tells. */
export function gradient(
  angle: number,
  stops: readonly (Hex | readonly [Hex, number])[],
  shape: { type?: GradientType; centerX?: number; centerY?: number } = {},
): GradientConfig {
  return {
    stops: stops.map((stop, index) => {
      // Three bare stops land at 0, 0.5 and 1. A lone stop needs a pair, as 0 / 0 gives no
      // location.
      const [hex, location] = typeof stop === "string" ? [stop, index / (stops.length - 1)] : stop;
      // The id depends on the index alone, so stops at the same index share an id across
      // gradients.
      return { id: seededId(`gradient stop ${index}`), colorData: color(hex), location };
    }),
    angle,
    gradientType: shape.type ?? "linear",
    centerX: shape.centerX ?? 0.5,
    centerY: shape.centerY ?? 0.5,
  };
}

/** A drawing of this size, as markup that a document may hold. */
export function drawing(width: number, height: number, content: string): string {
  // Line breaks vanish with the blanks around them and no space takes their place, so a tag must
  // not be broken between two attributes.
  const markup = SvgContent.sanitize(
    `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${width} ${height}" width="${width}" height="${height}">${content.replace(/\s*\n\s*/g, "")}</svg>`,
  );
  const problem = SvgContent.problem(markup);
  if (problem) throw new Error(`A drawing can't be used: ${problem}`);
  return markup;
}

export function paintFields(paint: Paint): PaintFields {
  if (typeof paint === "string") return { style: "color", color: color(paint) };
  // Hex texts are already handled, so the svg key is enough to tell a drawing from a gradient.
  if ("svg" in paint) {
    const picture: BackgroundImageConfig = {
      ...BackgroundImageConfig.make(),
      svgContent: paint.svg,
      fillMode: paint.stretches ? "stretch" : "fill",
    };
    return { style: "image", color: CodableColor.white, picture };
  }
  // The first stop also serves as the plain colour, so a gradient needs at least one stop.
  const first = paint.stops[0]!.colorData;
  return { style: "gradient", color: first, gradient: paint };
}
