/*
 * Adds replaced words to a plain text file in the catalog's folder and returns a notice that names
 * them. Each entry becomes one line, which is both its text in the file and the key that drops
 * duplicates. The file is merged with these lines, while the notice names only words of this call.
 */
import { basename, dirname, join } from "node:path";
import { ProjectData } from "#domain/document/ProjectData.ts";
import type { Words } from "#domain/localization/translations/CatalogMemory.ts";
import { PageTranslations } from "#domain/localization/translations/PageTranslations.ts";
import { TranslationCatalog } from "#domain/localization/translations/TranslationCatalog.ts";
import { hasCode } from "#host/files/hasCode.ts";
import { readPlainText } from "#host/files/readPlainText.ts";
import { writeFileAtomic } from "#host/files/writeFileAtomic.ts";
import { t } from "#host/hostLanguage.ts";

const MOST_NAMED = 5;

/**
 * Keeps words that made way in a text beside the catalog, each once and under the base text that it
 * translates. Tells the user of them.
 */
export async function keepWords(
  catalogPath: string,
  displaced: readonly Words[],
  document: ProjectData,
): Promise<string> {
  const { catalog } = PageTranslations.of(document);
  const { locales } = ProjectData.resolvedLocaleState(document);
  const language = (code: string): string =>
    locales.find((locale) => locale.code === code)?.label ?? code;
  const lineOf = ({ key, code, words }: Words): string => {
    const text = TranslationCatalog.translation(catalog, key, catalog.sourceLanguage) ?? "";
    // JSON quoting escapes tabs and line breaks in both texts, so an entry stays on one line:
    // "title", German, "Titel", parted by tabs.
    return [JSON.stringify(text), language(code), JSON.stringify(words)].join("\t");
  };
  const lines = new Map(displaced.map((each) => [lineOf(each), each]));
  const path = join(dirname(catalogPath), "translations.other words.txt");
  // Only a missing file counts as empty. After another error, the write below would wipe out what
  // was kept so far.
  const kept = await readPlainText(path).catch((error: unknown) => {
    if (hasCode(error, "ENOENT")) return "";
    throw error;
  });
  const all = new Set([...kept.split("\n").filter(Boolean), ...lines.keys()]);
  const text = [...all, ""].join("\n");
  // Lines already kept hold their place in the set, so repeating a call writes nothing.
  if (text !== kept) await writeFileAtomic(path, text);

  const names = [...lines.values()]
    .slice(0, MOST_NAMED)
    .map(({ code, words }) => `${words} (${language(code)})`);
  if (lines.size > MOST_NAMED) names.push("…");
  return t(
    "The same texts were changed here and in “translations.xcstrings”. The replaced words are kept in the project's folder as “%@”: %@",
    basename(path),
    names.join(", "),
  );
}
