/** What a text's language says of its letters, where they don't tell by themselves how they are set. */
import type { CanvasShapeModel } from "../document/shapes/CanvasShapeModel.ts";

/** The capital of their "i" is "İ". */
const DOTTED_CAPITALS = ["az", "tr"];
const RIGHT_TO_LEFT = ["ar", "ckb", "dv", "fa", "he", "iw", "ps", "sd", "ug", "ur", "yi"];

const TOLD = new RegExp(`^(?:${[...DOTTED_CAPITALS, ...RIGHT_TO_LEFT].join("|")})(?![a-z])`, "i");

/** The language, without its region, if it is one of those. */
export function textLanguage(localeCode: string): string | undefined {
  return TOLD.exec(localeCode)?.[0].toLowerCase();
}

export function isRightToLeft(language = ""): boolean {
  return RIGHT_TO_LEFT.includes(language);
}

function hasDottedCapitals(language = ""): boolean {
  return DOTTED_CAPITALS.includes(language);
}

/** The language of words that two have alike, such as the app's name: Turkish only where both are. */
export function commonLanguage(
  base: string | undefined,
  other: string | undefined,
): string | undefined {
  return hasDottedCapitals(base) && !hasDottedCapitals(other) ? undefined : base;
}

/** The language whose own capitals a text has, unlike most. */
export function capitalsLanguage(text: string, language?: string): string | undefined {
  if (hasDottedCapitals(language)) return language;
  // These letters are of one language only, and lose their accents.
  return /\p{Script=Greek}/u.test(text) ? "el" : undefined;
}

export function inCapitals(text: string, language: string | undefined): string {
  return text.toLocaleUpperCase(capitalsLanguage(text, language) ?? "en");
}

const toldShapes = new WeakMap<CanvasShapeModel, CanvasShapeModel>();

/** The text with its language told: the same record for as long as both stay. */
export function inLanguage(
  shape: CanvasShapeModel,
  language: string | undefined,
): CanvasShapeModel {
  if (shape.type !== "text" || shape.language === language) return shape;
  let told = toldShapes.get(shape);
  if (!told || told.language !== language) {
    told = { ...shape, language };
    toldShapes.set(shape, told);
  }
  return told;
}
