import { postScriptFamily } from "#domain/fonts/postScriptFamily.ts";

/**
 * What draws in place of the fonts that documents commonly name but a system may lack: the real
 * font where it is installed, then the look-alike that ships with the application, then one that
 * Windows has.
 */
const MAC_FONT_FALLBACKS: ReadonlyMap<string, readonly string[]> = new Map([
  ["Helvetica Neue", ["Helvetica Neue", "Arimo Variable", "Arial"]],
  ["Avenir Next", ["Avenir Next", "Avenir", "Nunito Sans Variable", "Segoe UI"]],
  ["Futura", ["Futura", "Jost Variable", "Century Gothic"]],
  ["Baskerville", ["Baskerville", "Libre Baskerville Variable", "Georgia"]],
  ["Menlo", ["Menlo", "DejaVu Mono", "Consolas"]],
  ["SF Pro", ["SF Pro", "Inter Variable", "Segoe UI"]],
]);

/** The font names that draw well on every system, installed or not. */
export const MAC_FONT_NAMES: readonly string[] = [...MAC_FONT_FALLBACKS.keys()];

const SYSTEM_FONT = ["SF Pro", "Inter Variable"];

/** The font of boxes for letters that no other has. It is named before all others. */
export const MISSING_LETTERS = '"Missing Letters", ';

/** How often the lists were renewed. */
let changes = 0;

/**
 * Makes all family lists read otherwise. Chromium's workers keep the faces that they first found for a
 * list: they never draw it with one that has loaded since, or has taken the place of another.
 */
export function renewFamilyLists(): void {
  changes += 1;
}

/**
 * The family list of a stored font name, as it stands after the size in a font shorthand. Names
 * that begin with "." are private names of the system font.
 */
export function fontFamilyList(fontName: string | undefined): string {
  const families = [...new Set(fontFamilies(fontName))].map(quoted);
  // No font has a number for a name.
  const change = changes > 0 ? [`"${changes}"`] : [];
  return MISSING_LETTERS + [...families, "system-ui", ...change].join(", ");
}

/** The families that draw a stored font name, the first that has a letter. */
export function fontFamilies(fontName: string | undefined): readonly string[] {
  if (!fontName || fontName.startsWith(".")) return SYSTEM_FONT;
  const family = postScriptFamily(fontName);
  const lookAlikes = MAC_FONT_FALLBACKS.get(fontName) ?? MAC_FONT_FALLBACKS.get(family) ?? [family];
  return [fontName, ...lookAlikes];
}

/** One name that can't be written as a CSS string would make a canvas refuse the whole font. */
function quoted(family: string): string {
  return `"${family.replaceAll(/["\n\r\f]/g, "").replaceAll("\\", "\\\\")}"`;
}
