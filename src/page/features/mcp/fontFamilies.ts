/** The families that a text may be set in. */
import { MAC_FONT_NAMES } from "#render/fonts/fontFamilyList.ts";
import type { ProjectFonts } from "#render/fonts/ProjectFonts.ts";
import { systemFontFamilies } from "#render/fonts/systemFontFamilies.ts";

/** The families of the project's own font files. */
export function importedFamilies(fonts: Pick<ProjectFonts, "fontRegistry">): readonly string[] {
  return [...fonts.fontRegistry().byFamily.keys()];
}

/** The families that every project can use: what is installed, and what has a look-alike. */
export async function sharedFamilies(): Promise<readonly string[]> {
  return [...new Set([...(await systemFontFamilies()), ...MAC_FONT_NAMES])];
}

/**
 * All that a project's texts can be set in. Of its own fonts these are the names of single faces, too:
 * texts name them, and agents send back what they read.
 */
export async function fontFamilies(
  fonts: Pick<ProjectFonts, "fontRegistry" | "fontRecords">,
): Promise<ReadonlySet<string>> {
  const faces = fonts.fontRecords().flatMap(({ aliases }) => [...aliases.keys()]);
  return new Set([...(await sharedFamilies()), ...importedFamilies(fonts), ...faces]);
}
