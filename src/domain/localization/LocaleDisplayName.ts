import { LOCALE_PRESETS } from "./localePresets.ts";

export const LocaleDisplayName = { of: displayName };

const englishNames = new Intl.DisplayNames("en", {
  type: "language",
  languageDisplay: "standard",
  fallback: "none",
});

/** The English name of any language code; the code itself where nobody knows one. */
function displayName(code: string): string {
  return platformName(code) ?? LOCALE_PRESETS.find((preset) => preset.code === code)?.label ?? code;
}

/** A malformed code has no name. */
function platformName(code: string): string | undefined {
  try {
    return englishNames.of(code);
  } catch {
    return undefined;
  }
}
