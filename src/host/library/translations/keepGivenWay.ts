/*
 * Writes words that were replaced into a second catalog beside the project's own, and returns the
 * message that names them. The new catalog holds only the texts concerned, each with its base
 * text, so that the words can be understood there. The message is made after the file is written,
 * so a failed write rejects without one.
 */
import { basename } from "node:path";
import type { JsonRecord } from "#domain/core/json.ts";
import { StringMap } from "#domain/core/StringMap.ts";
import { ProjectData } from "#domain/document/ProjectData.ts";
import { TranslationCatalog } from "#domain/localization/translations/TranslationCatalog.ts";
import { asideName } from "#host/files/asideName.ts";
import { writeFileAtomic } from "#host/files/writeFileAtomic.ts";
import { t } from "#host/hostLanguage.ts";
import type { GivenWay } from "./compareCatalogs.ts";

const MOST_NAMED = 5;

/** Keeps the words beside the catalog, in another one of the same texts. Tells the user of them. */
export async function keepGivenWay(
  path: string,
  givenWay: readonly GivenWay[],
  document: ProjectData,
): Promise<string> {
  const state = ProjectData.resolvedLocaleState(document);
  const { strings, ...catalog } = TranslationCatalog.build(document.rows, state);
  const kept = StringMap.empty<JsonRecord>();
  for (const { key, code, words } of givenWay) {
    const { [catalog.sourceLanguage]: base } = TranslationCatalog.localizations(
      { ...catalog, strings },
      key,
    );
    const others = TranslationCatalog.localizations({ ...catalog, strings: kept }, key);
    // Later entries win: replaced words in the base language stand over the present base text, and
    // stay when another language of the same key follows.
    const localizations = {
      [catalog.sourceLanguage]: base!,
      ...others,
      [code]: TranslationCatalog.unit(words),
    };
    kept[key] = { ...strings[key], localizations };
  }
  const aside = asideName(path, "other words");
  await writeFileAtomic(aside, TranslationCatalog.json({ ...catalog, strings: kept }));

  const names = givenWay.slice(0, MOST_NAMED).map(({ code, words }) => {
    return `${words} (${state.locales.find((locale) => locale.code === code)?.label ?? code})`;
  });
  // With seven replaced words the message names five and ends in an ellipsis, while the file has
  // all seven.
  if (givenWay.length > MOST_NAMED) names.push("…");
  return t(
    "The same texts were changed here and in “translations.xcstrings”. The replaced words are kept in the project's folder as “%@”: %@",
    basename(aside),
    names.join(", "),
  );
}
