/** They share characters, and write them differently. */
const HAN_LANGUAGE = /^(ja|ko|zh)\b/i;

/**
 * The language whose letter forms a text has. All others are set as English, whatever the language of
 * the interface.
 */
export function letterFormsLanguage(localeCode: string): string {
  // Agents may also write "zh_TW", which no browser knows.
  const code = localeCode.replaceAll("_", "-");
  return HAN_LANGUAGE.test(code) ? code : "en";
}
