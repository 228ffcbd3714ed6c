/**
 * A project's translations stand in its document and once more in a String Catalog beside it, which
 * other programs may write at any time. The page merges what they wrote, and names the version that it
 * has merged: only that one gets the page's texts. Any other goes to the page first, and the catalog
 * waits, while the document is saved.
 */
import { basename } from "node:path";
import { deepEqual } from "#domain/core/deepEqual.ts";
import { StringMap } from "#domain/core/StringMap.ts";
import { ProjectData } from "#domain/document/ProjectData.ts";
import { CatalogMemory } from "#domain/localization/translations/CatalogMemory.ts";
import { PageTranslations } from "#domain/localization/translations/PageTranslations.ts";
import { TranslationCatalog } from "#domain/localization/translations/TranslationCatalog.ts";
import {
  type PageTexts,
  type RemovedEntries,
  writeTexts,
} from "#domain/localization/translations/writeTexts.ts";
import type { CatalogNews, PageCatalog, SavedCatalog } from "#shared/services/projectServices.ts";
import { asideName } from "#host/files/asideName.ts";
import { readPlainText } from "#host/files/readPlainText.ts";
import { stampOf } from "#host/files/stampOf.ts";
import { renameWithRetry, replaceFileIf, writeFileAtomic } from "#host/files/writeFileAtomic.ts";
import { t } from "#host/hostLanguage.ts";
import { projectDataPath, translationCatalogPath } from "../dataFolder.ts";
import { readDocument } from "../documentFile.ts";
import { otherVersionNotice } from "../otherVersionNotice.ts";
import { serially } from "../writeChain.ts";
import { keepWords } from "./keepWords.ts";
import { readMemory, writeMemory } from "./memoryFile.ts";
import { readCatalog } from "./readCatalog.ts";

/** By the catalog's path, for as long as this run may undo it. */
const removed = new Map<string, RemovedEntries>();

/**
 * The catalog, unless it is the version that was merged last: by the page that asks, or else by whoever
 * saved the project, whose memory comes along.
 */
export async function readTranslations(
  root: string,
  projectId: string,
  merged?: string,
): Promise<CatalogNews> {
  const path = translationCatalogPath(root, projectId);
  // Behind the saves that the page has asked for: their answers name the version that they wrote.
  if (merged !== undefined) return serially(() => catalogNews(path, merged));
  const memory = await readMemory(root, projectId);
  return {
    memory: CatalogMemory.encode(memory),
    ...(await catalogNews(path, CatalogMemory.mergedVersion(memory, new Set()))),
  };
}

async function catalogNews(path: string, merged: string | undefined): Promise<CatalogNews> {
  // Before the text: one that is replaced meanwhile is read again.
  const version = await stampOf(path);
  if (version === undefined || version === merged) return {};
  try {
    const file = await readCatalog(path);
    if (file !== "unreadable") {
      return file ? { catalog: { text: TranslationCatalog.json(file), version } } : {};
    }
  } catch (error) {
    console.error("Failed to read translations", error);
  }
  return { problem: unreadableNotice() };
}

/** The path of the catalog, which stands there for a translator even without any translation. */
export function provideTranslationCatalog(root: string, projectId: string): Promise<string> {
  const path = translationCatalogPath(root, projectId);
  return serially(async () => {
    if (!(await stampOf(path))) {
      const saved = await readDocument(projectDataPath(root, projectId));
      await writeFileAtomic(path, TranslationCatalog.json(PageTranslations.of(saved).catalog));
    }
    return path;
  });
}

/** Keeps the words that the document lacks, before it is written. */
export async function keepReplaced(
  root: string,
  projectId: string,
  document: ProjectData,
  { changes }: PageCatalog,
): Promise<SavedCatalog> {
  const { displaced } = CatalogMemory.decode(changes?.memory ?? "");
  if (displaced.length === 0) return {};
  return {
    replaced: await keepWords(translationCatalogPath(root, projectId), displaced, document),
  };
}

/** Behind the document: brings its texts into the catalog that the page has merged. */
export async function saveTranslations(
  root: string,
  projectId: string,
  document: ProjectData,
  { version, changes }: PageCatalog,
): Promise<SavedCatalog> {
  const path = translationCatalogPath(root, projectId);
  if (!changes) return catalogNews(path, version);
  const memory = CatalogMemory.decode(changes.memory);
  let outside: SavedCatalog = {};
  let stamp = await stampOf(path);
  let file = await readCatalog(path);
  if (file === "unreadable") {
    // It may be somebody's work, but the new words need its place.
    const aside = asideName(path, "unreadable");
    await renameWithRetry(path, aside);
    outside = { notice: otherVersionNotice(basename(aside)) };
    [file, stamp] = [undefined, undefined];
  }
  if (!file && !hasTranslations(document)) return { ...outside, version: "" };

  const texts = { page: PageTranslations.of(document), memory, open: new Set(changes.open) };
  const isMerged = !file || stamp === version;
  const written = isMerged && (await writeCatalog(path, file, stamp, texts));
  if (!written) return { ...outside, ...(await catalogNews(path, undefined)) };
  const met = { ...CatalogMemory.written(memory, texts.page, texts.open), version: written };
  await writeMemory(root, projectId, met);
  return { ...outside, version: written };
}

/** The catalog's new version; none where it has something that the page is yet to merge. */
async function writeCatalog(
  path: string,
  file: TranslationCatalog | undefined,
  stamp: string | undefined,
  texts: PageTexts,
): Promise<string | undefined> {
  const entries: RemovedEntries = removed.get(path) ?? new Map();
  removed.set(path, entries);
  const before = file ?? { ...texts.page.catalog, strings: StringMap.empty() };
  const written = writeTexts(before, texts, entries);
  if (!written || (file && deepEqual(written, file))) return written && stamp;
  const text = TranslationCatalog.json(written);
  const isUnchanged = async (): Promise<boolean> => (await stampOf(path)) === stamp;
  if (!(await replaceFileIf(path, text, isUnchanged))) return undefined;
  const version = await stampOf(path);
  // Another program may have been as quick.
  return (await readPlainText(path)) === text ? version : undefined;
}

function hasTranslations(document: ProjectData): boolean {
  return TranslationCatalog.hasTranslations(ProjectData.resolvedLocaleState(document));
}

function unreadableNotice(): string {
  return t(
    "“translations.xcstrings” can't be read, perhaps because two versions of it were merged with conflicts. The translations shown here may be old.",
  );
}
