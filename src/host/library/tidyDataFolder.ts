/** What the application does once with its data folder at every start. */
import { readdir, rm, stat } from "node:fs/promises";
import { dirname, join } from "node:path";
import { isTemporaryFile } from "../files/writeFileAtomic.ts";
import { translationMemoryPath } from "./dataFolder.ts";
import { ownFolders } from "./projectFolder.ts";

/** A file written so lately may belong to a save that is under way. */
const STILL_WRITTEN_MS = 60_000;

/** Removes what saves left behind that were killed, and nothing that is being written now. */
export async function removeLeftovers(root: string): Promise<void> {
  const start = Date.now();
  const projects = await readdir(join(root, "projects")).catch(() => []);
  const folders = await Promise.all(
    projects.map((id) => ownFolders(root, id).catch((): string[] => [])),
  );
  const histories = dirname(translationMemoryPath(root, ""));
  for (const folder of [root, histories, ...folders.flat()]) {
    const names = await readdir(folder).catch(() => []);
    for (const name of names.filter(isTemporaryFile)) {
      const path = join(folder, name);
      const facts = await stat(path).catch(() => undefined);
      if (!facts || facts.mtimeMs >= start - STILL_WRITTEN_MS) continue;
      await rm(path, { force: true }).catch((error: unknown) => {
        console.warn("A leftover couldn't be removed", error);
      });
    }
  }
}
