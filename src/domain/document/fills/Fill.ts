import { CanvasShapeModel } from "../shapes/CanvasShapeModel.ts";
import type { BackgroundPaint } from "./BackgroundFields.ts";
import { BackgroundImageConfig } from "./BackgroundImageConfig.ts";
import type { BackgroundImageSource } from "./BackgroundImageConfig.ts";
import type { CodableColor } from "./CodableColor.ts";
import type { GradientConfig } from "./GradientConfig.ts";

/** What an area is painted with. A picture lies over a colour, which shows wherever it doesn't. */
export type Fill =
  | { readonly style: "color"; readonly color: CodableColor }
  | { readonly style: "gradient"; readonly gradient: GradientConfig }
  | {
      readonly style: "image";
      readonly image: BackgroundImageConfig;
      readonly color: CodableColor;
    };

/**
 * The one form of what shapes, texts, rows and screenshots each keep under names of their own.
 *
 * An owner keeps the settings of every style. Putting a fill onto it changes those of the fill's
 * style only; the others are found again when the style is switched back, by
 * `ShapeProperties.withFillStyle` or a background's `backgroundStyle`.
 *
 * Which pictures a fill shows, in which language, has edits of its own in `DocumentEditing`
 * (`setFillImage`, `editBackgroundImage`). A fill put onto an owner brings only the settings around
 * them, so that a slider's last step never takes back a picture that has arrived meanwhile.
 */
export const Fill = { ofShape, ofBackground, ontoShape, ontoBackground, picture };

const NO_PICTURE = BackgroundImageConfig.make();

/** What paints the shape, or the glyphs of a text. */
function ofShape(shape: CanvasShapeModel): Fill {
  const style = CanvasShapeModel.resolvedFillStyle(shape);
  switch (style) {
    case "color":
      return { style, color: shape.colorData };
    case "gradient":
      return { style, gradient: CanvasShapeModel.resolvedFillGradient(shape) };
    case "image":
      return { style, image: shape.fillImageConfig ?? NO_PICTURE, color: shape.colorData };
  }
}

/** Serves rows, showcase sheets, and screenshots, whether these override the row or not. */
function ofBackground(background: BackgroundPaint): Fill {
  const { backgroundStyle: style, backgroundColor: color } = background;
  switch (style) {
    case "color":
      return { style, color };
    case "gradient":
      return { style, gradient: background.gradientConfig };
    case "image":
      return { style, image: background.backgroundImageConfig, color };
  }
}

function ontoShape(shape: CanvasShapeModel, fill: Fill): CanvasShapeModel {
  // A colour is stored without a style, except where a file names it.
  const isUnnamed = fill.style === "color" && shape.fillStyle !== "color";
  const styled = { ...shape, fillStyle: isUnnamed ? undefined : fill.style };
  switch (fill.style) {
    case "color":
      return { ...styled, colorData: fill.color };
    case "gradient":
      return { ...styled, fillGradientConfig: fill.gradient };
    case "image": {
      const kept = shape.fillImageConfig ?? NO_PICTURE;
      const fillImageConfig = BackgroundImageConfig.withSettings(kept, fill.image);
      return { ...styled, fillImageConfig, colorData: fill.color };
    }
  }
}

function ontoBackground<B extends BackgroundPaint>(background: B, fill: Fill): B {
  const styled = { ...background, backgroundStyle: fill.style };
  switch (fill.style) {
    case "color":
      return { ...styled, backgroundColor: fill.color };
    case "gradient":
      return { ...styled, gradientConfig: fill.gradient };
    case "image": {
      const kept = background.backgroundImageConfig;
      const backgroundImageConfig = BackgroundImageConfig.withSettings(kept, fill.image);
      return { ...styled, backgroundImageConfig, backgroundColor: fill.color };
    }
  }
}

/** What a drawing in the language looks up; a source without a picture where the fill shows none. */
function picture(fill: Fill, localeCode?: string): BackgroundImageSource {
  return fill.style === "image" ? BackgroundImageConfig.source(fill.image, localeCode) : {};
}
