/** What a project's page and its catalog had when they last had the same. */
import { ProjectData } from "#domain/document/ProjectData.ts";
import { stampOf } from "#host/files/stampOf.ts";
import { projectDataPath, translationCatalogPath } from "../dataFolder.ts";
import { readDocument } from "../documentFile.ts";
import { readHistory, writeHistory } from "./historyFile.ts";
import { PageTranslations } from "./PageTranslations.ts";
import { nothingRemoved, type RemovedEntries } from "./removedEntries.ts";
import type { TranslationHistory } from "./TranslationHistory.ts";

export interface Agreement {
  readonly page: PageTranslations;
  readonly history: TranslationHistory;
  readonly removed: RemovedEntries;
  /** The file's stamp; none as long as the page is yet to take something in. */
  readonly stamp?: string | undefined;
}

/** The agreements of this run, by the catalog's path. */
export const agreements = new Map<string, Agreement>();

/** Whether no other program has written the catalog since it had the same as the page. */
export async function isUntouched(path: string): Promise<boolean> {
  const stamp = agreements.get(path)?.stamp;
  return stamp !== undefined && stamp === (await stampOf(path));
}

/**
 * Unless the page is yet to take something in, it had what is saved: a sync client may have replaced the
 * document together with the file.
 */
export async function lastAgreement(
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

/** A copied catalog is as new to the copied project as to the original, whatever is saved there. */
export async function copyAgreement(root: string, from: string, to: string): Promise<void> {
  const last = await lastAgreement(root, from);
  agreements.set(translationCatalogPath(root, to), { ...last, stamp: undefined });
  if (last.history.length > 0) await writeHistory(root, to, last.history);
}
