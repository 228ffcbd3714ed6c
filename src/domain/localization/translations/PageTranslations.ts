import { deepEqual } from "#domain/core/deepEqual.ts";
import type { LocaleState } from "#domain/document/LocaleState.ts";
import { ProjectData } from "#domain/document/ProjectData.ts";
import { TranslationCatalog } from "./TranslationCatalog.ts";

/** A document's texts and languages. What its catalog has in others, the page never sees. */
export interface PageTranslations {
  readonly catalog: TranslationCatalog;
  /** The base language first. */
  readonly languages: readonly string[];
}

export const PageTranslations = { of };

/** Large projects have ten thousand translations, and most edits change none. */
const known = new WeakMap<
  LocaleState,
  { readonly texts: object; readonly page: PageTranslations }
>();

/** The very same value for documents that have the same. */
function of(document: ProjectData): PageTranslations {
  const state = ProjectData.resolvedLocaleState(document);
  const texts = TranslationCatalog.baseTexts(document.rows);
  const earlier = known.get(state);
  if (earlier && deepEqual(earlier.texts, texts)) return earlier.page;
  const page = {
    catalog: TranslationCatalog.build(document.rows, state),
    languages: state.locales.map((locale) => locale.code),
  };
  known.set(state, { texts, page });
  return page;
}

/** Names a text in one language: language codes have no slash. */
export const cellOf = (key: string, code: string): string => `${key}/${code}`;
