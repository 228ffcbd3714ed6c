/*
 * Reads and writes the list of replacements by which old words in a copied catalog are told from
 * new ones. It is stored whole as one JSON file, and reading keeps only the entries that pass a
 * check of their shape.
 */
import { dirname } from "node:path";
import { isJsonRecord } from "#domain/core/json.ts";
import { createFresh } from "#host/files/createFresh.ts";
import { readJson } from "#host/files/readJson.ts";
import { writeFileAtomic } from "#host/files/writeFileAtomic.ts";
import { translationHistoryPath } from "../dataFolder.ts";
import type { Replacement, TranslationHistory } from "./TranslationHistory.ts";

/** None when it is lost: then all that a copy has counts as new. */
export async function readHistory(root: string, projectId: string): Promise<TranslationHistory> {
  const stored: unknown = await readJson(translationHistoryPath(root, projectId)).catch(() => []);
  return Array.isArray(stored) ? stored.filter(isReplacement) : [];
}

/**
 * The next save's number is the last entry's plus one: a stored text "3" would make it "31"
 * instead of 4.
 */
function isReplacement(value: unknown): value is Replacement {
  return (
    isJsonRecord(value) && typeof value["is"] === "string" && typeof value["save"] === "number"
  );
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
