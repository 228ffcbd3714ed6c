/** The language of the host's own texts: the one that the page asked for at its start. */
import path from "node:path";
import { isJsonRecord } from "#domain/core/json.ts";
import { AppLanguage } from "#shared/AppLanguage.ts";
import type { InterfaceLanguage } from "#shared/services/shellServices.ts";
import {
  type InterfaceCatalog,
  messageTranslator,
  translate,
  type TranslationValue,
} from "#shared/translate.ts";
import { readJson } from "./files/readJson.ts";
import type { DesktopShell } from "./shell/DesktopShell.ts";

let locale = "en";
let catalog: InterfaceCatalog = {};
let translateMessage = (text: string): string => text;

export async function loadInterfaceLanguage(
  shell: DesktopShell,
  override: unknown,
): Promise<InterfaceLanguage> {
  const wanted = typeof override === "string" ? override : "";
  locale = AppLanguage.resolve(wanted, shell.preferredLanguages);
  catalog = await readCatalog(path.join(shell.build.resources, "ui-locales", `${locale}.json`));
  translateMessage = messageTranslator(catalog, locale);
  return { locale, strings: catalog };
}

/** A catalog that is missing or damaged leaves the texts in English. */
async function readCatalog(file: string): Promise<InterfaceCatalog> {
  const content = await readJson(file).catch(() => null);
  return isJsonRecord(content) ? content : {};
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
