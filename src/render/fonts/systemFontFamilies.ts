interface LocalFont {
  readonly family: string;
}

declare global {
  /** Missing in some browsers; the user may refuse it. */
  var queryLocalFonts: (() => Promise<readonly LocalFont[]>) | undefined;
}

let query: Promise<readonly string[]> | undefined;

/** The font families installed on the system, sorted; none where they can't be listed. */
export function systemFontFamilies(): Promise<readonly string[]> {
  query ??= listFamilies().catch((error: unknown) => {
    console.warn("Installed fonts could not be listed", error);
    query = undefined;
    return [];
  });
  return query;
}

async function listFamilies(): Promise<readonly string[]> {
  const fonts = (await globalThis.queryLocalFonts?.()) ?? [];
  const { compare } = new Intl.Collator();
  return [...new Set(fonts.map((font) => font.family))].toSorted(compare);
}
