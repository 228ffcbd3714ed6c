import { dirname } from "node:path";
import { CatalogMemory } from "#domain/localization/translations/CatalogMemory.ts";
import { createFresh } from "#host/files/createFresh.ts";
import { readPlainText } from "#host/files/readPlainText.ts";
import { writeFileAtomic } from "#host/files/writeFileAtomic.ts";
import { translationMemoryPath } from "../dataFolder.ts";

/** None when it is lost. */
export async function readMemory(root: string, projectId: string): Promise<CatalogMemory> {
  const stored = readPlainText(translationMemoryPath(root, projectId));
  return CatalogMemory.decode(await stored.catch(() => ""));
}

/** Without it, more of what a translator replaces is kept and named than need be. */
export async function writeMemory(
  root: string,
  projectId: string,
  memory: CatalogMemory,
): Promise<void> {
  const path = translationMemoryPath(root, projectId);
  try {
    await createFresh(dirname(path));
    await writeFileAtomic(path, CatalogMemory.encode(memory));
  } catch (error) {
    console.warn("The memory of a project's translations couldn't be written", error);
  }
}

/** A copied catalog is as new to the copied project as to the original. */
export async function copyMemory(root: string, from: string, to: string): Promise<void> {
  const memory = await readMemory(root, from);
  if (memory.cells.size > 0) await writeMemory(root, to, memory);
}
