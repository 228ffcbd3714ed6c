import { setTimeout as sleep } from "node:timers/promises";
import { TranslationCatalog } from "#domain/localization/translations/TranslationCatalog.ts";
import { hasCode } from "#host/files/hasCode.ts";
import { isRefusal } from "#host/files/isRefusal.ts";
import { readPlainText } from "#host/files/readPlainText.ts";
import { isHeldOpen } from "#host/files/writeFileAtomic.ts";

const RETRY_MS = 50;
/** Some programs write a file bit by bit. */
const HALF_WRITTEN_MS = 250;
/** On Windows, other programs keep the file to themselves while they look at it. */
const HELD_MS = 3000;

/**
 * Waits for a program that is writing the file right now. Undefined without a file, "unreadable" for
 * one that is no catalog. Fails when another program doesn't let go of it.
 */
export async function readCatalog(
  path: string,
): Promise<TranslationCatalog | "unreadable" | undefined> {
  const start = performance.now();
  const hasWaited = (limit: number): boolean => performance.now() - start >= limit;
  for (;;) {
    try {
      const catalog = TranslationCatalog.decode(await readPlainText(path));
      if (catalog) return catalog;
      if (hasWaited(HALF_WRITTEN_MS)) return "unreadable";
    } catch (error) {
      if (hasCode(error, "ENOENT")) return undefined;
      // A pipe, say.
      if (!isRefusal(error)) return "unreadable";
      if (!isHeldOpen(error) || hasWaited(HELD_MS)) throw error;
    }
    await sleep(RETRY_MS);
  }
}
