import { StringMap } from "#domain/core/StringMap.ts";
import type { TranslationCatalog } from "#domain/localization/TranslationCatalog.ts";

/** The catalog without the translations into other languages. */
export function inLanguages(
  catalog: TranslationCatalog,
  languages: readonly string[],
): TranslationCatalog {
  const strings = Object.entries(catalog.strings).map(([key, entry]) => {
    const kept = Object.entries(entry.localizations).filter(([code]) => languages.includes(code));
    return [key, { ...entry, localizations: StringMap.from(kept) }] as const;
  });
  return { ...catalog, strings: StringMap.from(strings) };
}

/** The translations that differ from the known ones; undefined when none does. */
export function changedTranslations(
  catalog: TranslationCatalog,
  known: TranslationCatalog,
): TranslationCatalog | undefined {
  const strings = Object.entries(catalog.strings).flatMap(([key, { localizations }]) => {
    const changed = Object.entries(localizations).filter(
      ([code, { stringUnit }]) =>
        code !== catalog.sourceLanguage && stringUnit.value !== textOf(known, key, code),
    );
    return changed.length > 0 ? [[key, { localizations: StringMap.from(changed) }] as const] : [];
  });
  return strings.length > 0 ? { ...catalog, strings: StringMap.from(strings) } : undefined;
}

/**
 * The page's translations with the changes that another program made meanwhile, those into languages
 * that the project doesn't have yet among them. Where both changed one text, the page's stands: it is
 * what the user sees.
 */
export function withChanges(
  page: TranslationCatalog,
  changed: TranslationCatalog,
  known: TranslationCatalog,
): TranslationCatalog {
  const strings = Object.entries(page.strings).map(([key, entry]) => {
    const taken = Object.entries(changed.strings[key]?.localizations ?? {}).filter(
      ([code]) =>
        code !== page.sourceLanguage && textOf(page, key, code) === textOf(known, key, code),
    );
    const localizations = StringMap.from([...Object.entries(entry.localizations), ...taken]);
    return [key, { ...entry, localizations }] as const;
  });
  return { ...page, strings: StringMap.from(strings) };
}

/** A missing translation and an empty one both show the base text. */
function textOf(catalog: TranslationCatalog, key: string, code: string): string {
  return catalog.strings[key]?.localizations[code]?.stringUnit.value ?? "";
}
