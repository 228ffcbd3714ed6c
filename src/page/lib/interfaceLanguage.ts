/** The interface's language, chosen once at the start of the page. */
import { AppLanguage } from "#shared/AppLanguage.ts";
import {
  type InterfaceCatalog,
  messageTranslator,
  translate,
  type TranslationValue,
} from "#shared/translate.ts";

let locale = "en";
let catalog: InterfaceCatalog = {};
let translateMessage = (text: string): string => text;

/** Asks the host for the language and its texts; must end before any table of labels is loaded. */
export async function initializeInterfaceLanguage(override: string): Promise<void> {
  try {
    const language = await host.loadInterfaceLanguage(override);
    locale = language.locale;
    catalog = language.strings;
    translateMessage = messageTranslator(catalog, locale);
  } catch (error) {
    console.error("Couldn't load the interface language", error);
  }
  document.documentElement.lang = locale;
  document.documentElement.dir = AppLanguage.direction(locale);
}

/** The text to show for an English source text, with its placeholders filled in. */
export function t(text: string, ...values: TranslationValue[]): string {
  return translate(catalog, text, values, locale);
}

/** The text to show for an English sentence that already holds its values. */
export function message(text: string): string {
  return translateMessage(text);
}

export function interfaceLocale(): string {
  return locale;
}
