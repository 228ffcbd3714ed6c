/**
 * A project's translations stand in its document and once more in a String Catalog beside it, which
 * other programs may write at any time. Neither side may undo what the other did. As long as the file
 * has words that the page is yet to take in, it stays as it is, and the page's changes are in the
 * document only.
 */
import { basename } from "node:path";
import { deepEqual } from "#domain/core/deepEqual.ts";
import type { JsonRecord } from "#domain/core/json.ts";
import { StringMap } from "#domain/core/StringMap.ts";
import { ProjectData } from "#domain/document/ProjectData.ts";
import { LocaleEditing } from "#domain/localization/LocaleEditing.ts";
import { TranslationCatalog } from "#domain/localization/translations/TranslationCatalog.ts";
import { withNews } from "#domain/localization/translations/withNews.ts";
import type { OutsideChanges } from "#shared/services/projectServices.ts";
import { asideName } from "#host/files/asideName.ts";
import { rewriteFile } from "#host/files/rewriteFile.ts";
import { stampOf } from "#host/files/stampOf.ts";
import { isHeldOpen, renameWithRetry } from "#host/files/writeFileAtomic.ts";
import { t } from "#host/hostLanguage.ts";
import { compare, type Comparison } from "./compareCatalogs.ts";
import { projectDataPath, translationCatalogPath } from "../dataFolder.ts";
import { readDocument } from "../documentFile.ts";
import { keepGivenWay } from "./keepGivenWay.ts";
import { otherVersionNotice } from "../otherVersionNotice.ts";
import { PageTranslations } from "./PageTranslations.ts";
import { readCatalog } from "./readCatalog.ts";
import { nothingRemoved, type RemovedEntries } from "./removedEntries.ts";
import { continued, type TranslationHistory } from "./TranslationHistory.ts";
import { readHistory, writeHistory } from "./historyFile.ts";
import { serially } from "../writeChain.ts";

/** What the page and the file had when they last had the same. */
interface Agreement {
  readonly page: PageTranslations;
  readonly history: TranslationHistory;
  readonly removed: RemovedEntries;
  /** The file's stamp, unless it has changed since. */
  readonly stamp?: string | undefined;
}

/** The agreements of this run, by the catalog's path. */
const agreements = new Map<string, Agreement>();

/** What the catalog has for a project that isn't open; null when its document has it all. */
export async function readTranslationCatalog(
  root: string,
  projectId: string,
): Promise<string | null> {
  const path = translationCatalogPath(root, projectId);
  try {
    if (await isUntouched(path)) return null;
    const catalog = await readCatalog(path);
    if (!catalog || catalog === "unreadable") return null;
    const saved = await readDocument(projectDataPath(root, projectId));
    const { news } = compared(catalog, saved, await lastAgreement(root, projectId, saved));
    return TranslationCatalog.json(news);
  } catch (error) {
    console.error("Failed to read translations", error);
    return null;
  }
}

/** Brings the saved document of an open project together with what other programs wrote. */
export function takeTranslations(root: string, projectId: string): Promise<OutsideChanges> {
  const path = translationCatalogPath(root, projectId);
  return serially(async () => {
    if (!(await stampOf(path)) || (await isUntouched(path))) return {};
    const saved = await readDocument(projectDataPath(root, projectId));
    try {
      return await mirrorTranslations(root, projectId, saved, { isSaved: true });
    } catch (error) {
      if (isHeldOpen(error)) return { notice: unreadableNotice() };
      throw error;
    }
  });
}

/** A copied catalog is as new to the copied project as to the original, whatever is saved there. */
export async function copyAgreement(root: string, from: string, to: string): Promise<void> {
  const last = await lastAgreement(root, from);
  agreements.set(translationCatalogPath(root, to), { ...last, stamp: undefined });
  if (last.history.length > 0) await writeHistory(root, to, last.history);
}

/** The path of the catalog, which stands there for a translator even without any translation. */
export function provideTranslationCatalog(root: string, projectId: string): Promise<string> {
  const path = translationCatalogPath(root, projectId);
  return serially(async () => {
    if (!(await stampOf(path))) {
      const saved = await readDocument(projectDataPath(root, projectId));
      await mirrorTranslations(root, projectId, saved, { isWanted: true });
    }
    return path;
  });
}

interface MirrorOptions {
  /** A project without translations gets no catalog unless it is asked for. */
  readonly isWanted?: boolean;
  /** The document is the one that lies in the project, and has no new words. */
  readonly isSaved?: boolean;
}

/**
 * Inside a save's step, before the document is written: brings the document's texts into the catalog,
 * unless the page is yet to take something in.
 */
export async function mirrorTranslations(
  root: string,
  projectId: string,
  document: ProjectData,
  options: MirrorOptions = {},
): Promise<OutsideChanges> {
  const path = translationCatalogPath(root, projectId);
  const page = PageTranslations.of(document);
  const isForeign = !(await isUntouched(path));
  // Most edits change no text, and in many languages a catalog takes long to read and write.
  if (!isForeign && deepEqual(page, agreements.get(path)?.page)) return {};
  const last = await lastAgreement(root, projectId, options.isSaved ? document : undefined);
  let agreement: Agreement = last;
  let isWritten = false;
  let outside: OutsideChanges = {};
  let aside: string | undefined;

  await rewriteFile(path, async () => {
    isWritten = false;
    outside = {};
    agreement = { ...last, page, stamp: await stampOf(path) };
    const stored = await readCatalog(path);
    if (stored === "unreadable") {
      // It may be somebody's work: it stays until new words need its place.
      if (options.isSaved) {
        outside = { notice: unreadableNotice() };
        return undefined;
      }
      aside = asideName(path, "unreadable");
      await renameWithRetry(path, aside);
    }
    const file = stored === "unreadable" ? undefined : stored;
    if (!file && !(options.isWanted ?? hasTranslations(document))) return undefined;

    const {
      news,
      changes,
      givenWay,
      removed,
      file: merged,
    } = compared(file ?? noTexts(page), document, last);
    const history = continued(last.history, changes);
    if (history !== last.history) await writeHistory(root, projectId, history);
    const isBehind = isNew(news, document);
    // What can't be shown is told once.
    if (isBehind || (isForeign && hasTexts(news))) {
      outside = { translations: TranslationCatalog.json(news) };
    }
    if (isBehind) {
      agreement = { ...last, stamp: undefined };
      return undefined;
    }
    agreement = { ...agreement, history, removed };
    if (givenWay.length > 0) {
      outside = { ...outside, notice: await keepGivenWay(path, givenWay, document) };
    }
    isWritten = !file || !deepEqual(merged, file);
    return isWritten ? TranslationCatalog.json(merged) : undefined;
  });

  agreements.set(path, isWritten ? { ...agreement, stamp: await stampOf(path) } : agreement);
  return aside ? { ...outside, notice: otherVersionNotice(basename(aside)) } : outside;
}

/**
 * A file from before the document got another base language is compared with what the document was
 * for that one, as long as it has news.
 */
function compared(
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

function noTexts({ catalog }: PageTranslations): TranslationCatalog {
  return { ...catalog, strings: StringMap.empty<JsonRecord>() };
}

function hasTranslations(document: ProjectData): boolean {
  return TranslationCatalog.hasTranslations(ProjectData.resolvedLocaleState(document));
}

/** Whether no other program has written the catalog since it had the same as the page. */
async function isUntouched(path: string): Promise<boolean> {
  const stamp = agreements.get(path)?.stamp;
  return stamp !== undefined && stamp === (await stampOf(path));
}

/**
 * Unless the page is yet to take something in, it had what is saved: a sync client may have replaced the
 * document together with the file.
 */
async function lastAgreement(
  root: string,
  projectId: string,
  saved?: ProjectData,
): Promise<Agreement> {
  const known = agreements.get(translationCatalogPath(root, projectId));
  if (known) return known.stamp && saved ? { ...known, page: PageTranslations.of(saved) } : known;
  const [document, history] = await Promise.all([
    saved ?? readDocument(projectDataPath(root, projectId)).catch(() => ProjectData.make([])),
    readHistory(root, projectId),
  ]);
  return { page: PageTranslations.of(document), history, removed: nothingRemoved };
}

function unreadableNotice(): string {
  return t(
    "“translations.xcstrings” can't be read, perhaps because two versions of it were merged with conflicts. The translations shown here may be old.",
  );
}
