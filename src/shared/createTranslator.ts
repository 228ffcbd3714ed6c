import { Wording } from "#domain/core/Wording.ts";
import { LocaleDisplayName } from "#domain/localization/codes/LocaleDisplayName.ts";
import { AppLanguage } from "./AppLanguage.ts";
import { markLeftToRight } from "./markLeftToRight.ts";
import type { InterfaceLanguage } from "./services/shellServices.ts";
import { messageTranslator, translate, type TranslationValue } from "./translate.ts";

/** What a program's texts pass through on their way to the screen; English until `speak`. */
export function createTranslator() {
  let language: InterfaceLanguage = { locale: "en", strings: {} };
  let translateMessage = (text: string): string => text;
  /** What is left to do before a text is shown. */
  let arrange = (text: string): string => text;

  const translated = (text: string, ...values: TranslationValue[]): string =>
    translate(language.strings, text, values, language.locale);
  const speaker = {
    t: translated,
    message: (text: string): string => translateMessage(text),
    list: (items: readonly string[]): string =>
      new Intl.ListFormat(language.locale, { type: "conjunction" }).format(items),
    languageName: (code: string): string | undefined => LocaleDisplayName.in(language.locale, code),
  };

  return {
    speak(next: InterfaceLanguage): void {
      language = next;
      translateMessage = messageTranslator(next.strings, next.locale);
      const isReversed = AppLanguage.direction(next.locale) === "rtl";
      arrange = isReversed ? markLeftToRight : (text) => text;
    },
    /** Serves texts put together from translated ones, or English in every language. */
    arrange: (text: string): string => arrange(text),
    interfaceLocale: (): string => language.locale,
    /** The text to show for an English source text, with its placeholders filled in. */
    t: (text: string, ...values: TranslationValue[]): string =>
      arrange(translated(text, ...values)),
    /** `t` for a text with several senses, which catalogs tell apart: "Center (of a gradient)". */
    inSense(text: string, sense: string): string {
      const key = `${text} (${sense})`;
      const said = translated(key);
      return said === key ? text : said;
    },
    /** The text to show for what the system says; a string already holds its values. */
    message: (said: Wording | string): string =>
      arrange(typeof said === "string" ? speaker.message(said) : Wording.render(said, speaker)),
  };
}
