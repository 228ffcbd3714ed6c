import { randomUUID } from "node:crypto";
import { rename, rm, writeFile } from "node:fs/promises";
import { basename, dirname, join } from "node:path";
import { setTimeout as sleep } from "node:timers/promises";
import { hasCode } from "./hasCode.ts";

const RENAME_ATTEMPTS = 10;
const RETRY_STEP_MS = 20;

/**
 * Replaces a file whole: whoever reads the target sees its old or its new content, also after a
 * crash or a power cut. On failure the old file stands and nothing is left beside it.
 */
export async function writeFileAtomic(target: string, data: string | Uint8Array): Promise<void> {
  await replaceFileIf(target, data, async () => true);
}

/** The same, unless `mayReplace`, asked at the last moment, says no: then the answer is false. */
export async function replaceFileIf(
  target: string,
  data: string | Uint8Array,
  mayReplace: () => Promise<boolean>,
): Promise<boolean> {
  const temporary = join(dirname(target), `.${basename(target)}.${randomUUID()}.tmp`);
  try {
    // Flushed before the rename: a power cut must not leave the new name on an empty file.
    await writeFile(temporary, data, { flush: true });
    if (await mayReplace()) {
      await renameWithRetry(temporary, target);
      return true;
    }
    await rm(temporary, { force: true });
    return false;
  } catch (error) {
    // The first failure is the one to tell, also where the clean-up fails for the same reason.
    await rm(temporary, { force: true }).catch(() => undefined);
    throw error;
  }
}

/** Whether the name is that of a file that `writeFileAtomic` was writing. */
export function isTemporaryFile(name: string): boolean {
  return /^\..+\.[0-9a-f]{8}(-[0-9a-f]{4}){3}-[0-9a-f]{12}\.tmp$/.test(name);
}

/** Waits out scanners and sync clients, which hold a file open for a moment. */
export async function renameWithRetry(from: string, to: string): Promise<void> {
  for (let attempt = 1; ; attempt++) {
    try {
      return await rename(from, to);
    } catch (error) {
      if (attempt === RENAME_ATTEMPTS || !isHeldOpen(error)) throw error;
      await sleep(RETRY_STEP_MS * attempt);
    }
  }
}

function isHeldOpen(error: unknown): boolean {
  return ["EPERM", "EACCES", "EBUSY"].some((code) => hasCode(error, code));
}
