/** What is new in a project's catalog, as the host tells it. */
import { isJsonRecord, type JsonRecord, type JsonValue } from "#domain/core/json.ts";
import { StringMap } from "#domain/core/StringMap.ts";
import { ProjectData } from "#domain/document/ProjectData.ts";
import { setBase } from "../setBase.ts";
import { TranslationCatalog } from "./TranslationCatalog.ts";

/**
 * Takes in what is new in the project's catalog. The catalog may have been written for another base
 * language, before the user chose this one or an undo brought it back: then its translations into
 * what is the base now are for the base texts.
 */
export function withNews(data: ProjectData, catalog: string | null | undefined): ProjectData {
  const rebased = withBaseOf(data, TranslationCatalog.decode(catalog ?? ""));
  const taken = TranslationCatalog.loading(rebased, catalog);
  if (taken === rebased) return data;
  if (rebased === data) return taken;
  const { locales } = ProjectData.resolvedLocaleState(data);
  const { localeState, ...back } = setBase(taken, locales[0]!.code);
  return { ...back, localeState: localeState && { ...localeState, locales } };
}

/** A localization with new words, and those in whose place they are to stand. */
export function newWords(words: string, replaces: string): JsonRecord {
  return { ...TranslationCatalog.unit(words), replaces };
}

/** The news without new words for texts that have changed since the host compared them. */
export function stillNews(data: ProjectData, news: string): string {
  const catalog = TranslationCatalog.decode(news);
  if (!catalog) return news;
  const { rows, localeState } = withBaseOf(data, catalog);
  if (!localeState) return news;
  const own = TranslationCatalog.build(rows, localeState);
  const isNew = (key: string, code: string, localization: JsonValue): boolean => {
    const replaces = isJsonRecord(localization) ? localization["replaces"] : undefined;
    return replaces === undefined || replaces === TranslationCatalog.translation(own, key, code);
  };
  const strings = Object.keys(catalog.strings).map((key) => {
    const localizations = Object.entries(TranslationCatalog.localizations(catalog, key));
    const left = localizations.filter(([code, localization]) => isNew(key, code, localization));
    return [key, { localizations: StringMap.from(left) }] as const;
  });
  return TranslationCatalog.json({ ...catalog, strings: StringMap.from(strings) });
}

function withBaseOf(data: ProjectData, catalog: TranslationCatalog | undefined): ProjectData {
  return catalog ? setBase(data, catalog.sourceLanguage) : data;
}
