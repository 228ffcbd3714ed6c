import { fontFamilyList } from "#render/fonts/fontFamilyList.ts";

/** Signs and pictures stand in place of their letters. */
const WITHOUT_LETTERS =
  /symbol|dingbats|webdings|wingdings|ornaments|^(marlett|mt extra|d050000l)$/i;

/** The font in which its own name is written in lists; none where it couldn't be read. */
export function fontOfName(fontName: string): string | undefined {
  return WITHOUT_LETTERS.test(fontName) ? undefined : fontFamilyList(fontName);
}
