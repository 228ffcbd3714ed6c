/**
 * Files that another program brought a moment ago: a sync client may deliver a picture before the
 * document that names it.
 */
import { rm, stat } from "node:fs/promises";
import { join } from "node:path";
import { unlessVanished } from "../files/unlessVanished.ts";
import { areSharedResources } from "./areSharedResources.ts";
import { ownFolders } from "./projectFolder.ts";

const NEW_FOR_MS = 10 * 60_000;

/** Written in this run by the application itself, which knows who names them. */
const ownFiles = new Set<string>();

export function noteOwnFile(path: string): void {
  ownFiles.add(path);
}

/**
 * Deletes resources of a project, where they are its own. The names removed: a file that has just
 * arrived waits for a later clean-up.
 */
export async function removeUnlessNew(
  root: string,
  projectId: string,
  names: readonly string[],
): Promise<string[]> {
  const [, resources] = await ownFolders(root, projectId);
  if (resources === undefined || names.length === 0) return [];
  if (await areSharedResources(root, projectId)) return [];
  const removed: string[] = [];
  for (const name of names) {
    const path = join(resources, name);
    if (await isNew(path)) continue;
    await rm(path, { force: true });
    ownFiles.delete(path);
    removed.push(name);
  }
  return removed;
}

async function isNew(path: string): Promise<boolean> {
  if (ownFiles.has(path)) return false;
  const facts = await unlessVanished(stat(path));
  return facts !== undefined && Date.now() - facts.ctimeMs < NEW_FOR_MS;
}
