import { fontNamesIn } from "#domain/mcp/fontNamesIn.ts";
import type { MCPArguments } from "#domain/mcp/MCPArguments.ts";
import { fontFamilyList } from "#render/fonts/fontFamilyList.ts";
import { loadTextFonts } from "./loadTextFonts.ts";
import type { ProjectTarget } from "./withProject.ts";

const STYLES = ["", "italic ", "bold ", "italic bold "];

/**
 * Loads the fonts of an edit, whose texts are measured as soon as they are set. It may set any text
 * in any font, and bring letters that a font has in a file of their own.
 */
export async function loadEditFonts(
  { loader, data }: ProjectTarget,
  { raw }: MCPArguments,
): Promise<void> {
  const { fonts, fontNames } = await loadTextFonts(loader, data);
  const letters = [...new Set([...fonts.values(), JSON.stringify(raw)].join(""))].join("");
  const named = fontNamesIn(raw);
  await loader.loadInstances(named);
  const names = new Set([undefined, ...fontNames, ...named]);
  const families = Array.from(names, fontFamilyList);
  const lists = families.flatMap((list) => STYLES.map((style) => `${style}16px ${list}`));
  await Promise.all(lists.map((font) => loader.loadFont(font, letters)));
}
