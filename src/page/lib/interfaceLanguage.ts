/** The interface's language, chosen once at the start of the page. */
import type { Wording } from "#domain/core/Wording.ts";
import { AppLanguage } from "#shared/AppLanguage.ts";
import { createTranslator } from "#shared/createTranslator.ts";

const translator = createTranslator();
export const { t, inSense, arrange, interfaceLocale } = translator;
/** Whoever has something to say writes it with `wording`, so that every language has it. */
export const message: (said: Wording) => string = translator.message;

/** Asks the host for the language and its texts; must end before any table of labels is loaded. */
export async function initializeInterfaceLanguage(override: string): Promise<void> {
  try {
    translator.speak(await host.loadInterfaceLanguage(override));
  } catch (error) {
    console.error("Couldn't load the interface language", error);
  }
  const locale = interfaceLocale();
  document.documentElement.lang = locale;
  document.documentElement.dir = AppLanguage.direction(locale);
}
