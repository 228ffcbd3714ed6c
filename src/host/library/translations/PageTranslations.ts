import { ProjectData } from "#domain/document/ProjectData.ts";
import { TranslationCatalog } from "#domain/localization/translations/TranslationCatalog.ts";

/** A document's texts and languages. What its catalog has in others, the page never sees. */
export interface PageTranslations {
  readonly catalog: TranslationCatalog;
  readonly languages: readonly string[];
}

export const PageTranslations = { of, has };

/** Large projects have ten thousand translations, and a save asks for them more than once. */
const known = new WeakMap<ProjectData, PageTranslations>();

function of(document: ProjectData): PageTranslations {
  const earlier = known.get(document);
  if (earlier) return earlier;
  const state = ProjectData.resolvedLocaleState(document);
  const translations = {
    catalog: TranslationCatalog.build(document.rows, state),
    languages: state.locales.map((locale) => locale.code),
  };
  known.set(document, translations);
  return translations;
}

function has({ catalog, languages }: PageTranslations, key: string, code: string): boolean {
  return languages.includes(code) && Object.hasOwn(catalog.strings, key);
}

/** A text in one language, as a key of maps. */
export const cellOf = (key: string, code: string): string => `${key}/${code}`;
