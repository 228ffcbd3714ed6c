import fs, { type Dirent } from "node:fs";
import { syncBuiltinESMExports } from "node:module";

/**
 * Lists every folder as Node.js lists those of OneDrive on Windows: each entry passes for a link, and
 * only `lstat` tells what it is. Returns what ends it.
 */
export function listAsOneDrive(): () => void {
  const { readdir } = fs.promises;
  const listed = async (...values: Parameters<typeof readdir>): Promise<unknown> => {
    const entries = (await readdir(...values)) as unknown as readonly (string | Dirent)[];
    return entries.map((entry) => (typeof entry === "string" ? entry : asLink(entry)));
  };
  const replace = (put: unknown): void => {
    Object.assign(fs.promises, { readdir: put });
    syncBuiltinESMExports();
  };
  replace(listed);
  return () => replace(readdir);
}

function asLink(entry: Dirent): Dirent {
  return Object.assign(entry, {
    isSymbolicLink: () => true,
    isFile: () => false,
    isDirectory: () => false,
  });
}
