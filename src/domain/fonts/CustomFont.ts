import { textOrder } from "../core/textOrder.ts";
import type { FontNames } from "./FontNames.ts";
import type { FontWeight } from "./FontWeight.ts";

/** One face of a project's font file, as the font controls offer it. */
export interface CustomFont {
  /** The file's name among the project's resources. */
  readonly fileName: string;
  readonly familyName: string;
  readonly styleName?: string;
  readonly postScriptName?: string;
  readonly isBold: boolean;
  readonly isItalic: boolean;
  /** A weight from 100 to 900, read from the style name. */
  readonly typographicWeight: number;
  /** The weight of the weight picker that this face stands for. */
  readonly suggestedFontWeight: FontWeight;
}

/** What choosing a face gives a text shape; an absent value leaves the shape's own. */
export interface FontSelection {
  readonly fontName: string;
  readonly fontWeight?: number;
  readonly italic?: boolean;
}

export const CustomFont = {
  make,
  facesOf,
  displayName,
  selection,
  plainerStyleFirst,
  isRegularStyle,
  typographicWeight,
};

/** The first row of which the style name contains a word decides. */
const STYLE_WEIGHTS: readonly (readonly [weight: number, ...words: string[]])[] = [
  [100, "thin", "hairline"],
  [200, "ultralight", "ultra light", "extralight", "extra light"],
  [600, "semibold", "semi bold", "demibold", "demi bold"],
  [800, "extrabold", "extra bold", "ultrabold", "ultra bold"],
  [900, "black", "heavy"],
  [300, "light"],
  [500, "medium"],
  [700, "bold"],
];

const REGULAR_STYLES = ["", "regular", "normal", "book", "roman"];

function make(face: Omit<CustomFont, "typographicWeight" | "suggestedFontWeight">): CustomFont {
  const weight = typographicWeight(face.styleName, face.isBold);
  return { ...face, typographicWeight: weight, suggestedFontWeight: suggestedWeight(weight) };
}

/** What one face of a file offers: itself, or each named instance of a variable font. */
function facesOf(fileName: string, names: FontNames): CustomFont[] {
  const familyName = names.family;
  if (!familyName) return [];
  if (names.instances.length === 0) {
    const { styleName, postScriptName, bold, italic } = names;
    return [
      make({ fileName, familyName, styleName, postScriptName, isBold: bold, isItalic: italic }),
    ];
  }
  return names.instances.map(({ styleName, postScriptName }) =>
    make({
      fileName,
      familyName,
      styleName,
      postScriptName,
      isBold: /bold/i.test(styleName),
      isItalic: names.italic || /italic|oblique/i.test(styleName),
    }),
  );
}

/** "Family Style": what the font picker shows and a text shape stores as its font name. */
function displayName(face: { readonly familyName: string; readonly styleName?: string }): string {
  const style = face.styleName?.trim();
  return style ? `${face.familyName} ${style}` : face.familyName;
}

function selection(face: CustomFont): FontSelection {
  return {
    fontName: displayName(face),
    fontWeight: face.suggestedFontWeight,
    italic: face.isItalic,
  };
}

/** Orders faces that are otherwise equal: "Bold" before "9pt Bold". */
function plainerStyleFirst(a: CustomFont, b: CustomFont): number {
  return (
    (a.styleName?.length ?? 0) - (b.styleName?.length ?? 0) ||
    textOrder(displayName(a), displayName(b)) ||
    textOrder(a.fileName, b.fileName)
  );
}

function isRegularStyle(styleName: string | undefined): boolean {
  return styleName !== undefined && REGULAR_STYLES.includes(styleName.toLowerCase().trim());
}

function typographicWeight(styleName: string | undefined, isBold: boolean): number {
  const style = styleName?.toLowerCase() ?? "";
  const row = STYLE_WEIGHTS.find(([, ...words]) => words.some((word) => style.includes(word)));
  return row?.[0] ?? (isBold ? 700 : 400);
}

function suggestedWeight(weight: number): FontWeight {
  if (weight <= 300) return 300;
  return weight === 400 || weight === 500 ? weight : 700;
}
