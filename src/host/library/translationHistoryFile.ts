/*
 * Loads and stores a project's translation history as one JSON file. Each write replaces the whole
 * list, so a caller passes the full history and not just the new changes.
 */
import { dirname } from "node:path";
import { createFresh } from "../files/createFresh.ts";
import { readJson } from "../files/readJson.ts";
import { writeFileAtomic } from "../files/writeFileAtomic.ts";
import { translationHistoryPath } from "./dataFolder.ts";
import type { TranslationHistory } from "./translationHistory.ts";

/** None when it is lost: then every copy of the translations counts as a new one. */
export async function readHistory(root: string, projectId: string): Promise<TranslationHistory> {
  const stored: unknown = await readJson(translationHistoryPath(root, projectId)).catch(() => []);
  // JSON that parses to something other than an array counts as an empty history too.
  return Array.isArray(stored) ? (stored as TranslationHistory) : [];
}

export async function writeHistory(
  root: string,
  projectId: string,
  history: TranslationHistory,
): Promise<void> {
  const path = translationHistoryPath(root, projectId);
  await createFresh(dirname(path));
  await writeFileAtomic(path, JSON.stringify(history));
}
