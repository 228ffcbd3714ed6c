import { dirname } from "node:path";
import { createFresh } from "./createFresh.ts";
import { isFolder } from "./isFolder.ts";

/**
 * Makes the folder and all that are missing above it, wherever somebody said. Node's own way never
 * ends where a system takes no folders ("/proc").
 */
export async function makeFolders(folder: string): Promise<void> {
  if (await isFolder(folder)) return;
  const parent = dirname(folder);
  if (parent !== folder) await makeFolders(parent);
  await createFresh(folder);
}
