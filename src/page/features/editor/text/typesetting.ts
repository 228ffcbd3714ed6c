import type { CSSProperties } from "react";
import { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import { TYPESETTING_FIELDS, type TypesettingField } from "#domain/document/shapes/shapeFields.ts";
import type { TextEditorStyle } from "#render/text/measureText.ts";

type Rule = (shape: CanvasShapeModel, measured: TextEditorStyle) => CSSProperties;

const font: Rule = (_, measured) => ({ font: measured.font });

/** The height is a factor: it grows with the size of a run. */
const lineHeight: Rule = (shape, measured) => ({
  lineHeight: measured.lineHeight / CanvasShapeModel.resolvedFontSize(shape),
  marginBlock: measured.leading,
});

/** What each of them does to the field in which a text is typed. A font brings its line height. */
const RULES: Readonly<Record<TypesettingField, Rule>> = {
  fontName: font,
  fontSize: font,
  fontWeight: font,
  italic: font,
  textAlign: (_, { textAlign }) => ({ textAlign }),
  // The box around the field places it.
  textVerticalAlign: () => ({}),
  uppercase: (shape) => ({ textTransform: shape.uppercase ? "uppercase" : "none" }),
  letterSpacing: (_, { letterSpacing }) => ({ letterSpacing }),
  lineSpacing: lineHeight,
  lineHeightMultiple: lineHeight,
};

/** The look that the drawing gives the text. */
export function typesetting(shape: CanvasShapeModel, measured: TextEditorStyle): CSSProperties {
  return Object.assign({}, ...TYPESETTING_FIELDS.map((name) => RULES[name](shape, measured)));
}
