/**
 * A project's translations stand in its document and once more in a String Catalog beside it, which
 * other programs may edit at any time. Their changes must reach the page, and no save may undo them.
 */
import { readFile } from "node:fs/promises";
import { basename } from "node:path";
import { setTimeout as sleep } from "node:timers/promises";
import { deepEqual } from "#domain/core/deepEqual.ts";
import type { LocaleState } from "#domain/document/LocaleState.ts";
import { ProjectData } from "#domain/document/ProjectData.ts";
import { TranslationCatalog } from "#domain/localization/TranslationCatalog.ts";
import { asideName } from "../files/asideName.ts";
import { hasCode } from "../files/hasCode.ts";
import { rewriteFile } from "../files/rewriteFile.ts";
import { stampOf } from "../files/stampOf.ts";
import { renameWithRetry } from "../files/writeFileAtomic.ts";
import { changedTranslations, inLanguages, withChanges } from "./catalogChanges.ts";
import { projectDataPath, translationCatalogPath } from "./dataFolder.ts";
import { readDocument } from "./documentFile.ts";
import { serially } from "./writeChain.ts";

const READ_ATTEMPTS = 5;
const READ_RETRY_MS = 50;

/** The translations as the page last had them. */
interface PageTranslations {
  readonly catalog: TranslationCatalog;
  /** Of the project; what the catalog has in others, the page never saw. */
  readonly languages: readonly string[];
}

interface KnownTranslations extends Partial<PageTranslations> {
  readonly catalog: TranslationCatalog;
  /** That of the file, where a save left just these translations in it. */
  readonly stamp?: string | undefined;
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
    const text = await readFile(path, "utf8");
    const catalog = TranslationCatalog.decode(text);
    // A save may have passed meanwhile, and knows better.
    if (catalog && known.get(path) === before) known.set(path, { catalog });
    return text;
  } catch (error) {
    if (!hasCode(error, "ENOENT")) console.error("Failed to read translations", error);
    return null;
  }
}

/** A catalog of only those translations that another program changed; null when there are none. */
export function readChangedTranslationCatalog(
  root: string,
  projectId: string,
): Promise<string | null> {
  const path = translationCatalogPath(root, projectId);
  return serially(async () => {
    if (await isUntouched(path)) return null;
    const stored = (await readWhole(path))?.catalog;
    if (!stored) return null;
    const before = await knownTranslations(root, projectId);
    const catalog = inLanguages(stored, before.languages);
    const changed = changedTranslations(catalog, before.catalog);
    known.set(path, { ...before, catalog });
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
 * Inside a save's step, before the document is written: brings the catalog to the document's texts,
 * with the changes of other programs that the page hasn't seen yet. A project without translations
 * gets none unless it is asked for.
 */
export async function mirrorTranslations(
  root: string,
  projectId: string,
  document: ProjectData,
  isWanted = TranslationCatalog.hasTranslations(ProjectData.resolvedLocaleState(document)),
): Promise<void> {
  const path = translationCatalogPath(root, projectId);
  const state = ProjectData.resolvedLocaleState(document);
  const page = TranslationCatalog.build(document.rows, state);
  const languages = languagesOf(state);
  const last = known.get(path);
  // Most edits change no text, and in many languages a catalog takes long to read and write.
  if (deepEqual(page, last?.catalog) && (await isUntouched(path))) {
    known.set(path, { ...last, catalog: page, languages });
    return;
  }
  let hasOthers = false;
  await rewriteFile(path, async () => {
    const stored = await readForRewrite(path);
    if (!stored && !isWanted) return undefined;
    const before = (await knownTranslations(root, projectId)).catalog;
    const changed = stored?.catalog && changedTranslations(stored.catalog, before);
    hasOthers = changed !== undefined;
    const text = TranslationCatalog.json(changed ? withChanges(page, changed, before) : page);
    return text === stored?.text ? undefined : text;
  });
  known.set(path, { catalog: page, languages, stamp: hasOthers ? undefined : await stampOf(path) });
}

/** Whether no other program has written the catalog since a save left in it what the page has. */
async function isUntouched(path: string): Promise<boolean> {
  const stamp = known.get(path)?.stamp;
  return stamp !== undefined && stamp === (await stampOf(path));
}

interface StoredCatalog {
  readonly text: string;
  /** Absent when the text is no catalog. */
  readonly catalog?: TranslationCatalog;
}

/** Undefined without one. A file that is no catalog is kept aside: it may be somebody's work. */
async function readForRewrite(path: string): Promise<StoredCatalog | undefined> {
  const stored = await readWhole(path);
  if (!stored || stored.catalog) return stored;
  const aside = asideName(path, "unreadable");
  await renameWithRetry(path, aside);
  console.warn(`Unreadable translations were kept as "${basename(aside)}"`);
  return undefined;
}

/** Waits a moment for a program that is writing the file right now. Undefined without a file. */
async function readWhole(path: string): Promise<StoredCatalog | undefined> {
  for (let attempt = 1; ; attempt++) {
    const text = await readFile(path, "utf8").catch((error: unknown) =>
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
  const saved = await readDocument(projectDataPath(root, projectId)).catch(() =>
    ProjectData.make([]),
  );
  const state = ProjectData.resolvedLocaleState(saved);
  const codes = languagesOf(state);
  return {
    catalog: catalog ? inLanguages(catalog, codes) : TranslationCatalog.build(saved.rows, state),
    languages: codes,
  };
}

function languagesOf(state: LocaleState): string[] {
  return state.locales.map((locale) => locale.code);
}
