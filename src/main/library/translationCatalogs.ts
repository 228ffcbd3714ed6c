/**
 * A project's translations stand in its document and once more in a String Catalog beside it, which
 * other programs may edit at any time. Their changes must reach the page, and no save may undo them.
 */
import { readFile, rm } from "node:fs/promises";
import { basename } from "node:path";
import { ProjectData } from "../../domain/document/ProjectData.ts";
import { TranslationCatalog } from "../../domain/localization/TranslationCatalog.ts";
import { hasCode } from "../files/hasCode.ts";
import { renameWithRetry, writeFileAtomic } from "../files/writeFileAtomic.ts";
import { changedTranslations, withChanges } from "./catalogChanges.ts";
import { projectDataPath, translationCatalogPath } from "./dataFolder.ts";
import { readDocument } from "./documentFile.ts";
import { serially } from "./writeChain.ts";

/** By the catalog's path: the translations as the page last had them, read or saved in this run. */
const known = new Map<string, TranslationCatalog>();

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
    if (catalog && known.get(path) === before) known.set(path, catalog);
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
    const text = await readFile(path, "utf8").catch(() => "");
    const catalog = TranslationCatalog.decode(text);
    if (!catalog) return null;
    const changed = changedTranslations(catalog, await knownCatalog(root, projectId));
    known.set(path, catalog);
    return changed ? TranslationCatalog.json(changed) : null;
  });
}

/**
 * Inside a save's step, before the document is written: brings the catalog to the document's texts,
 * with the changes of other programs that the page hasn't seen yet.
 */
export async function mirrorTranslations(
  root: string,
  projectId: string,
  document: ProjectData,
): Promise<void> {
  const path = translationCatalogPath(root, projectId);
  const stored = await readForRewrite(path);
  const state = ProjectData.resolvedLocaleState(document);
  const page = TranslationCatalog.build(document.rows, state);
  if (!document.localeState) {
    await rm(path, { force: true });
  } else if (stored || TranslationCatalog.hasTranslations(state)) {
    const before = await knownCatalog(root, projectId);
    const changed = stored?.catalog && changedTranslations(stored.catalog, before);
    const languages = state.locales.map((locale) => locale.code);
    const text = TranslationCatalog.json(
      changed ? withChanges(page, changed, before, languages) : page,
    );
    if (text !== stored?.text) await writeFileAtomic(path, text);
  }
  known.set(path, page);
}

interface StoredCatalog {
  readonly text?: string;
  readonly catalog?: TranslationCatalog;
}

/** Undefined without a file. One that is no catalog is kept aside: it may be somebody's work. */
async function readForRewrite(path: string): Promise<StoredCatalog | undefined> {
  try {
    const text = await readFile(path, "utf8");
    const catalog = TranslationCatalog.decode(text);
    if (catalog) return { text, catalog };
  } catch (error) {
    if (hasCode(error, "ENOENT")) return undefined;
  }
  const time = new Date().toISOString().replaceAll(":", "-");
  const aside = path.replace(/\.xcstrings$/, `.unreadable ${time}.xcstrings`);
  await renameWithRetry(path, aside);
  console.warn(`Unreadable translations were kept as "${basename(aside)}"`);
  return {};
}

/** Before anything was read or saved in this run, the saved document tells what the page had. */
async function knownCatalog(root: string, projectId: string): Promise<TranslationCatalog> {
  const catalog = known.get(translationCatalogPath(root, projectId));
  if (catalog) return catalog;
  const saved = await readDocument(projectDataPath(root, projectId)).catch(() =>
    ProjectData.make([]),
  );
  return TranslationCatalog.build(saved.rows, ProjectData.resolvedLocaleState(saved));
}
