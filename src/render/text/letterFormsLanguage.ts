/** They share characters, and write them differently. */
const HAN_LANGUAGE = /^(ja|ko|zh)\b/i;

/**
 * The language whose letter forms a text has. All others are set as English, whatever the language of
 * the interface.
 */
export function letterFormsLanguage(localeCode: string): string {
  return HAN_LANGUAGE.test(localeCode) ? localeCode : "en";
}
