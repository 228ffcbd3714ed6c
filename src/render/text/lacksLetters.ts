import type { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import { MISSING_LETTERS } from "../fonts/fontFamilyList.ts";
import { measurer } from "./measureText.ts";
import { textFonts } from "./textFonts.ts";

/** Letters beyond those of Latin, Greek and Cyrillic, which every system has. */
const OTHER_LETTERS = /[^\0-\u052F]/;

/** Digits as keys, such as "1️⃣". The fonts of emoji have them, and the ten, which is a single letter. */
const KEYS = /[\d#*]\uFE0F\u20E3/g;
/** Loaded with every text, as what `lacksLetters` may measure. */
export const KEY_TEN = "🔟";

/**
 * Whether the shape, already resolved for its language, has letters that no font knows: boxes stand in
 * their places. The fonts must have been loaded.
 */
export function lacksLetters(shape: CanvasShapeModel): boolean {
  const context = measurer();
  return textFonts(shape).some(({ font, text: drawn }) => {
    const text = drawn.replaceAll(KEYS, KEY_TEN);
    const widthIn = (families: string): number => {
      context.font = families;
      return context.measureText(text).width;
    };
    return OTHER_LETTERS.test(text) && widthIn(font) !== widthIn(font.replace(MISSING_LETTERS, ""));
  });
}
