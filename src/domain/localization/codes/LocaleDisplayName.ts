import { LOCALE_PRESETS } from "./localePresets.ts";

export const LocaleDisplayName = { of: displayName, in: nameIn };

/** The tables by the language that they are in. One costs a hundred times what it does. */
const tables = new Map<string, Intl.DisplayNames>();

function namesIn(locale: string): Intl.DisplayNames {
  const names =
    tables.get(locale) ??
    new Intl.DisplayNames(locale, {
      type: "language",
      languageDisplay: "standard",
      fallback: "none",
    });
  tables.set(locale, names);
  return names;
}

/** The English name of any language code; the code itself where nobody knows one. */
function displayName(code: string): string {
  return (
    nameOf(code, namesIn("en")) ??
    LOCALE_PRESETS.find((preset) => preset.code === code)?.label ??
    code
  );
}

/** What speakers of one language call another. */
function nameIn(locale: string, code: string): string | undefined {
  return nameOf(code, namesIn(locale));
}

/** A malformed code has no name. */
function nameOf(code: string, names: Intl.DisplayNames): string | undefined {
  try {
    return names.of(code);
  } catch {
    return undefined;
  }
}
