import { randomUUID } from "node:crypto";
import { rename, rm, writeFile } from "node:fs/promises";
import { basename, dirname, join } from "node:path";
import { setTimeout as sleep } from "node:timers/promises";
import { requirePresent } from "./folderEntries.ts";
import { hasCode } from "./hasCode.ts";
import { openPlainFile } from "./openPlainFile.ts";

type FileContent = string | Uint8Array | AsyncIterable<Uint8Array>;

/** Counted in characters: file systems allow 255 bytes, which the longest names nearly fill. */
const MAX_NAME_PART = 60;
const RENAME_ATTEMPTS = 10;
const RETRY_STEP_MS = 20;

/**
 * Replaces a file whole: whoever reads the target sees its old or its new content, also after a
 * crash or a power cut. On failure the old file stands and nothing is left beside it.
 */
export async function writeFileAtomic(target: string, data: FileContent): Promise<void> {
  await replaceFileIf(target, data, async () => true);
}

/** The same, unless `mayReplace`, asked at the last moment, says no: then the answer is false. */
export async function replaceFileIf(
  target: string,
  data: FileContent,
  mayReplace: () => Promise<boolean>,
): Promise<boolean> {
  await requirePresent(target);
  const name = basename(target).slice(0, MAX_NAME_PART);
  const temporary = join(dirname(target), `.${name}.${randomUUID()}.tmp`);
  try {
    // Flushed before the rename: a power cut must not leave the new name on an empty file.
    await writeFile(temporary, data, { flush: true });
    if (await renameWithRetry(temporary, target, mayReplace)) return true;
    await rm(temporary, { force: true });
    return false;
  } catch (error) {
    // The first failure is the one to tell, also where the clean-up fails for the same reason.
    await rm(temporary, { force: true }).catch(() => undefined);
    throw error;
  }
}

/** Copies the file as `writeFileAtomic` writes: a copy that fails leaves the target as it was. */
export function copyFileAtomic(from: string, to: string): Promise<void> {
  return writeFileAtomic(to, contentOf(from));
}

/** The file is opened only once its content is asked for. */
async function* contentOf(file: string): AsyncGenerator<Uint8Array> {
  const source = await openPlainFile(file);
  yield* source.createReadStream() as AsyncIterable<Uint8Array>;
}

/** Whether the name is that of a file that `writeFileAtomic` was writing. */
export function isTemporaryFile(name: string): boolean {
  return /^\..+\.[0-9a-f]{8}(-[0-9a-f]{4}){3}-[0-9a-f]{12}\.tmp$/.test(name);
}

/**
 * Waits out scanners and sync clients, which hold a file open for a moment. They may have changed it by
 * then: each time, `mayReplace` is asked again.
 */
export async function renameWithRetry(
  from: string,
  to: string,
  mayReplace = async (): Promise<boolean> => true,
): Promise<boolean> {
  for (let attempt = 1; await mayReplace(); attempt++) {
    try {
      await rename(from, to);
      return true;
    } catch (error) {
      if (attempt === RENAME_ATTEMPTS || !isHeldOpen(error)) throw error;
      await sleep(RETRY_STEP_MS * attempt);
    }
  }
  return false;
}

/** Whether another program keeps the file to itself for now, as those on Windows can. */
export function isHeldOpen(error: unknown): boolean {
  return ["EPERM", "EACCES", "EBUSY"].some((code) => hasCode(error, code));
}
