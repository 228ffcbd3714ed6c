import { LOCALE_PRESETS } from "./localePresets.ts";

export const LocaleDisplayName = { of: displayName, in: nameIn };

const englishNames = namesIn("en");

function namesIn(locale: string): Intl.DisplayNames {
  return new Intl.DisplayNames(locale, {
    type: "language",
    languageDisplay: "standard",
    fallback: "none",
  });
}

/** The English name of any language code; the code itself where nobody knows one. */
function displayName(code: string): string {
  return (
    nameOf(code, englishNames) ??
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
