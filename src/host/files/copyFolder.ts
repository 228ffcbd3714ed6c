import { copyFile, mkdir, realpath } from "node:fs/promises";
import { join } from "node:path";
import { entryKind, folderEntries, requirePresent } from "./folderEntries.ts";
import { isInside } from "./isInside.ts";
import { unlessVanished } from "./unlessVanished.ts";
import { isTemporaryFile } from "./writeFileAtomic.ts";

/**
 * Copies all that the folder holds, or what `takes` names of the entries that lie directly in it. The
 * copy shares no file with the original, and nothing from outside of the folder gets into it: a link is
 * copied as the file that it leads to there, or not at all.
 */
export async function copyFolder(
  from: string,
  to: string,
  takes: (name: string) => boolean = () => true,
): Promise<void> {
  await copyEntries(await realpath(from), from, to, takes);
}

async function copyEntries(
  root: string,
  from: string,
  to: string,
  takes?: (name: string) => boolean,
): Promise<void> {
  await mkdir(to, { recursive: true });
  for (const { name, kind } of await folderEntries(from)) {
    if (isTemporaryFile(name) || takes?.(name) === false) continue;
    const [source, target] = [join(from, name), join(to, name)];
    if (kind === "folder") await copyEntries(root, source, target);
    if (kind === "evicted") await requirePresent(source);
    if (kind === "file" || (kind === "link" && (await leadsToFileIn(root, source)))) {
      await unlessVanished(copyFile(source, target));
    }
  }
}

async function leadsToFileIn(root: string, link: string): Promise<boolean> {
  const file = await realpath(link).catch(() => undefined);
  return file !== undefined && isInside(root, file) && (await entryKind(file)) === "file";
}
