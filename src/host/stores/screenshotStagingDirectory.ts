import { randomUUID } from "node:crypto";
import { stat } from "node:fs/promises";
import path from "node:path";
import { folderEntries } from "../files/folderEntries.ts";
import { removeFolder } from "../files/removeFolder.ts";

const KEPT_MS = 24 * 60 * 60 * 1000;

/** A folder for this run's staged screenshots. Those of runs more than a day ago are removed. */
export function screenshotStagingDirectory(root: string, now = Date.now()): string {
  void removeOldRuns(root, now);
  return path.join(root, randomUUID());
}

/** What can't be removed now goes at a later start. */
export async function removeOldRuns(root: string, now: number): Promise<void> {
  const entries = await folderEntries(root).catch(() => []);
  const folders = entries.filter(({ kind }) => kind === "folder");
  await Promise.allSettled(
    folders.map(async ({ name }) => {
      const folder = path.join(root, name);
      if (now - (await stat(folder)).mtimeMs > KEPT_MS) await removeFolder(folder);
    }),
  );
}
