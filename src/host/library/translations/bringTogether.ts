import { deepEqual } from "#domain/core/deepEqual.ts";
import type { JsonRecord } from "#domain/core/json.ts";
import { StringMap } from "#domain/core/StringMap.ts";
import type { ProjectData } from "#domain/document/ProjectData.ts";
import { LocaleEditing } from "#domain/localization/LocaleEditing.ts";
import { TranslationCatalog } from "#domain/localization/translations/TranslationCatalog.ts";
import { withNews } from "#domain/localization/translations/withNews.ts";
import type { Agreement } from "./agreements.ts";
import { compare, type Comparison, type GivenWay } from "./compareCatalogs.ts";
import { PageTranslations } from "./PageTranslations.ts";
import { continued, type TranslationHistory } from "./TranslationHistory.ts";

interface Outcome {
  readonly agreement: Agreement;
  readonly history: TranslationHistory;
  /** What the page is told, if there is anything. */
  readonly news?: string;
  /** What the user is told, once both have the same. */
  readonly givenWay: readonly GivenWay[];
  /** The file's new text, unless it stays as it is. */
  readonly text?: string;
}

/** Decides what becomes of a catalog and a document of which both may have changed. */
export function bringTogether(
  file: TranslationCatalog | undefined,
  stamp: string | undefined,
  document: ProjectData,
  last: Agreement,
): Outcome {
  const page = PageTranslations.of(document);
  const noTexts = { ...page.catalog, strings: StringMap.empty<JsonRecord>() };
  const found = compared(file ?? noTexts, document, last);
  const history = continued(last.history, found.changes);
  const isBehind = isNew(found.news, document);
  // What can't be shown is told once.
  const isTold = isBehind || (stamp !== last.stamp && hasTexts(found.news));
  const news = isTold ? { news: TranslationCatalog.json(found.news) } : {};
  if (isBehind) {
    return { agreement: { ...last, stamp: undefined }, history, ...news, givenWay: [] };
  }
  const { givenWay, removed } = found;
  const isSame = file !== undefined && deepEqual(found.file, file);
  const text = isSame ? {} : { text: TranslationCatalog.json(found.file) };
  return { agreement: { page, history, removed, stamp }, history, ...news, givenWay, ...text };
}

/**
 * A file from before the document got another base language is compared with what the document was
 * for that one, as long as it has news.
 */
export function compared(
  file: TranslationCatalog,
  document: ProjectData,
  { page: before, history, removed }: Agreement,
): Comparison {
  const source = file.sourceLanguage;
  const rebased = LocaleEditing.setBase(document, source);
  if (rebased !== document && source === before.catalog.sourceLanguage) {
    const found = compare(file, PageTranslations.of(rebased), before, history, removed);
    if (isNew(found.news, document)) return found;
  }
  return compare(file, PageTranslations.of(document), before, history, removed);
}

function isNew(news: TranslationCatalog, document: ProjectData): boolean {
  return hasTexts(news) && withNews(document, TranslationCatalog.json(news)) !== document;
}

function hasTexts({ strings }: TranslationCatalog): boolean {
  return Object.keys(strings).length > 0;
}
