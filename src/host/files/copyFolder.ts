import { copyFile, mkdir, readdir, stat } from "node:fs/promises";
import { join } from "node:path";
import { unlessVanished } from "./unlessVanished.ts";
import { isTemporaryFile } from "./writeFileAtomic.ts";

/**
 * Copies all that the folder holds, but for some entries that lie directly in it. A link is copied
 * as what it leads to: the copy never shares a file with the original.
 */
export async function copyFolder(
  from: string,
  to: string,
  leftOut: readonly string[] = [],
): Promise<void> {
  await mkdir(to, { recursive: true });
  for (const name of await readdir(from)) {
    if (leftOut.includes(name) || isTemporaryFile(name)) continue;
    const [source, target] = [join(from, name), join(to, name)];
    const found = await unlessVanished(stat(source));
    if (found?.isDirectory()) await copyFolder(source, target);
    if (found?.isFile()) await unlessVanished(copyFile(source, target));
  }
}
