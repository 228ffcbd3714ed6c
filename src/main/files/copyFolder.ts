import { cp } from "node:fs/promises";
import { basename, relative } from "node:path";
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
  await cp(from, to, {
    recursive: true,
    dereference: true,
    filter: (path) => !leftOut.includes(relative(from, path)) && !isTemporaryFile(basename(path)),
  });
}
