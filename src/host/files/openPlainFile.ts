import { constants } from "node:fs";
import { type FileHandle, open } from "node:fs/promises";
import { requirePresent } from "./folderEntries.ts";
import { hasCode } from "./hasCode.ts";

/** Without it, opening a named pipe waits for its writer, and holds up every other read. */
const FLAGS = constants.O_RDONLY | (constants.O_NONBLOCK ?? 0);

/** Opens a file to read. Folders, named pipes and devices are refused. */
export async function openPlainFile(path: string): Promise<FileHandle> {
  const handle = await open(path, FLAGS).catch(async (error: unknown) => {
    if (hasCode(error, "ENOENT")) await requirePresent(path);
    throw error;
  });
  try {
    if ((await handle.stat()).isFile()) return handle;
  } catch (error) {
    await handle.close();
    throw error;
  }
  await handle.close();
  throw new Error(`"${path}" is no file`);
}
