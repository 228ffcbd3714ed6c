/** The language of the host's own texts: the one that the page asked for at its start. */
import path from "node:path";
import { isJsonRecord } from "#domain/core/json.ts";
import { AppLanguage } from "#shared/AppLanguage.ts";
import { createTranslator } from "#shared/createTranslator.ts";
import type { InterfaceLanguage } from "#shared/services/shellServices.ts";
import type { InterfaceCatalog } from "#shared/translate.ts";
import { readJson } from "./files/readJson.ts";
import type { DesktopShell } from "./shell/DesktopShell.ts";

const translator = createTranslator();
export const { t, message, interfaceLocale } = translator;

export async function loadInterfaceLanguage(
  shell: DesktopShell,
  override: unknown,
): Promise<InterfaceLanguage> {
  const wanted = typeof override === "string" ? override : "";
  const locale = AppLanguage.resolve(wanted, shell.preferredLanguages);
  const strings = await readCatalog(
    path.join(shell.build.resources, "ui-locales", `${locale}.json`),
  );
  const language = { locale, strings };
  translator.speak(language);
  return language;
}

/** A catalog that is missing or damaged leaves the texts in English. */
async function readCatalog(file: string): Promise<InterfaceCatalog> {
  const content = await readJson(file).catch(() => null);
  return isJsonRecord(content) ? content : {};
}
