/**
 * Of a project's font files with the same face, the last one in this order draws it. The order lies
 * beside the document, so that a copy of the project has it too.
 */
import { join } from "node:path";
import type { JsonValue } from "#domain/core/json.ts";
import { readJson } from "../files/readJson.ts";
import { writeFileAtomic } from "../files/writeFileAtomic.ts";
import { projectDirectory } from "./dataFolder.ts";

/** Files that were never ranked come first. */
export async function inFontOrder(
  root: string,
  projectId: string,
  fileNames: readonly string[],
): Promise<string[]> {
  const stored = await readJson(orderPath(root, projectId)).catch(() => undefined);
  const order: readonly JsonValue[] = Array.isArray(stored) ? stored : [];
  return fileNames.toSorted((a, b) => order.indexOf(a) - order.indexOf(b));
}

export async function writeFontOrder(
  root: string,
  projectId: string,
  fileNames: readonly string[],
): Promise<void> {
  await writeFileAtomic(orderPath(root, projectId), JSON.stringify(fileNames));
}

function orderPath(root: string, projectId: string): string {
  return join(projectDirectory(root, projectId), "fonts.json");
}
