import { ProjectData } from "#domain/document/ProjectData.ts";
import { setBase } from "../setBase.ts";
import { TranslationCatalog } from "./TranslationCatalog.ts";

/**
 * Takes in what is new in the project's catalog. The catalog may have been written for another base
 * language, before the user chose this one or an undo brought it back: then its translations into
 * what is the base now are for the base texts.
 */
export function withNews(data: ProjectData, catalog: string | null | undefined): ProjectData {
  const { locales } = ProjectData.resolvedLocaleState(data);
  const base = locales[0]?.code;
  const source = catalog ? TranslationCatalog.decode(catalog)?.sourceLanguage : undefined;
  if (!base || !source || source === base || !locales.some(({ code }) => code === source)) {
    return TranslationCatalog.loading(data, catalog);
  }
  const rebased = setBase(data, source);
  const taken = TranslationCatalog.loading(rebased, catalog);
  if (taken === rebased) return data;
  const { localeState, ...back } = setBase(taken, base);
  return { ...back, localeState: localeState && { ...localeState, locales } };
}
