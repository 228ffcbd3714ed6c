/**
 * A project's translations stand in its document and once more in a String Catalog beside it, which
 * other programs may edit at any time. Their changes must reach the page, and no save may undo them.
 */
import { basename } from "node:path";
import { setTimeout as sleep } from "node:timers/promises";
import { deepEqual } from "#domain/core/deepEqual.ts";
import { ProjectData } from "#domain/document/ProjectData.ts";
import { TranslationCatalog } from "#domain/localization/translations/TranslationCatalog.ts";
import { asideName } from "../files/asideName.ts";
import { hasCode } from "../files/hasCode.ts";
import { readPlainText } from "../files/readPlainText.ts";
import { rewriteFile } from "../files/rewriteFile.ts";
import { stampOf } from "../files/stampOf.ts";
import { renameWithRetry } from "../files/writeFileAtomic.ts";
import {
  changedTranslations,
  type PageTranslations,
  RemovedTranslations,
  seenByPage,
  withPage,
} from "./catalogChanges.ts";
import { projectDataPath, translationCatalogPath } from "./dataFolder.ts";
import { readDocument } from "./documentFile.ts";
import { serially } from "./writeChain.ts";

const READ_ATTEMPTS = 5;
const READ_RETRY_MS = 50;

interface KnownTranslations extends Partial<PageTranslations> {
  readonly catalog: TranslationCatalog;
  /** That of the file, where the page has had all that other programs wrote. */
  readonly stamp?: string | undefined;
  /** An undo brings it back. */
  readonly removed?: RemovedTranslations;
}

/** By the catalog's path, read or saved in this run. The languages are those saved when absent. */
const known = new Map<string, KnownTranslations>();

/** The catalog's text as a project opens. Without one, the document's own translations stand. */
export async function readTranslationCatalog(
  root: string,
  projectId: string,
): Promise<string | null> {
  const path = translationCatalogPath(root, projectId);
  const before = known.get(path);
  try {
    const stamp = await stampOf(path);
    const text = await readPlainText(path);
    const catalog = TranslationCatalog.decode(text);
    // A save may have passed meanwhile, and knows better.
    if (catalog && known.get(path) === before) known.set(path, { catalog, stamp });
    return text;
  } catch (error) {
    if (!hasCode(error, "ENOENT")) console.error("Failed to read translations", error);
    return null;
  }
}

/**
 * A catalog of only those translations that another program changed, and of those that can't be read;
 * null when there are none.
 */
export function readChangedTranslationCatalog(
  root: string,
  projectId: string,
): Promise<string | null> {
  const path = translationCatalogPath(root, projectId);
  return serially(async () => {
    if (await isUntouched(path)) return null;
    const stamp = await stampOf(path);
    const stored = (await readWhole(path))?.catalog;
    if (!stored) return null;
    const before = await knownTranslations(root, projectId);
    const changed = changedTranslations(stored, before);
    const catalog = seenByPage(stored, before);
    known.set(path, { ...known.get(path), ...before, catalog, stamp });
    return changed ? TranslationCatalog.json(changed) : null;
  });
}

/** The path of the catalog, which stands there for a translator even without any translation. */
export function provideTranslationCatalog(root: string, projectId: string): Promise<string> {
  return serially(async () => {
    const saved = await readDocument(projectDataPath(root, projectId));
    await mirrorTranslations(root, projectId, saved, true);
    return translationCatalogPath(root, projectId);
  });
}

/**
 * Inside a save's step, before the document is written: brings the document's texts into the catalog,
 * where the changes of other programs stay that the page hasn't seen yet. A project without
 * translations gets none unless it is asked for. A file that is no catalog may be somebody's work: it
 * is kept beside the new one, under the name returned.
 */
export async function mirrorTranslations(
  root: string,
  projectId: string,
  document: ProjectData,
  isWanted = TranslationCatalog.hasTranslations(ProjectData.resolvedLocaleState(document)),
): Promise<string | undefined> {
  const path = translationCatalogPath(root, projectId);
  const page = translationsOf(document);
  const { catalog, languages, removed = new RemovedTranslations() } = known.get(path) ?? {};
  // Most edits change no text, and in many languages a catalog takes long to read and write.
  if (deepEqual(page, { catalog, languages }) && (await isUntouched(path))) return undefined;
  let aside: string | undefined;
  let isSeen = true;
  await rewriteFile(path, async () => {
    const stored = await readWhole(path);
    if (stored && !stored.catalog) {
      aside = asideName(path, "unreadable");
      await renameWithRetry(path, aside);
    }
    if (!stored?.catalog) return isWanted ? TranslationCatalog.json(page.catalog) : undefined;
    const before = await knownTranslations(root, projectId);
    const isNew = (code: string): boolean => !before.languages.includes(code);
    const isBack = (key: string): boolean =>
      removed.entries.has(key) && !Object.hasOwn(before.catalog.strings, key);
    isSeen =
      (await isUntouched(path)) &&
      !page.languages.some(isNew) &&
      !Object.keys(page.catalog.strings).some(isBack);
    const merged = withPage(stored.catalog, page, before, removed);
    const text = TranslationCatalog.json(merged);
    return text === stored.text ? undefined : text;
  });
  known.set(path, { ...page, removed, stamp: isSeen ? await stampOf(path) : undefined });
  return aside && basename(aside);
}

/** Whether no other program has written the catalog since the page had all that is in it. */
async function isUntouched(path: string): Promise<boolean> {
  const stamp = known.get(path)?.stamp;
  return stamp !== undefined && stamp === (await stampOf(path));
}

interface StoredCatalog {
  readonly text: string;
  /** Absent when the text is no catalog. */
  readonly catalog?: TranslationCatalog;
}

/** Waits a moment for a program that is writing the file right now. Undefined without a file. */
async function readWhole(path: string): Promise<StoredCatalog | undefined> {
  for (let attempt = 1; ; attempt++) {
    const text = await readPlainText(path).catch((error: unknown) =>
      hasCode(error, "ENOENT") ? undefined : "",
    );
    if (text === undefined) return undefined;
    const catalog = TranslationCatalog.decode(text);
    if (catalog || attempt === READ_ATTEMPTS) return { text, ...(catalog && { catalog }) };
    await sleep(READ_RETRY_MS);
  }
}

/** Before anything was read or saved in this run, the saved document tells what the page had. */
async function knownTranslations(root: string, projectId: string): Promise<PageTranslations> {
  const { catalog, languages } = known.get(translationCatalogPath(root, projectId)) ?? {};
  if (catalog && languages) return { catalog, languages };
  const saved = translationsOf(
    await readDocument(projectDataPath(root, projectId)).catch(() => ProjectData.make([])),
  );
  return catalog ? { ...saved, catalog: seenByPage(catalog, saved) } : saved;
}

function translationsOf(document: ProjectData): PageTranslations {
  const state = ProjectData.resolvedLocaleState(document);
  return {
    catalog: TranslationCatalog.build(document.rows, state),
    languages: state.locales.map((locale) => locale.code),
  };
}
