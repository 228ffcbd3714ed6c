import { mkdir, readFile } from "node:fs/promises";
import path from "node:path";
import { createSerialQueue } from "#domain/core/createSerialQueue.ts";
import { isJsonRecord, type JsonRecord, type JsonValue } from "#domain/core/json.ts";
import { hasCode } from "../files/hasCode.ts";
import { writeFileAtomic } from "../files/writeFileAtomic.ts";

/** A small JSON file. What is read has seen every change asked for before. */
export function createSettingsFile(file: string) {
  const inTurn = createSerialQueue();

  /** A missing or damaged file has no settings. */
  async function stored(): Promise<JsonRecord> {
    const text = await readFile(file, "utf8").catch((error: unknown) => {
      if (hasCode(error, "ENOENT")) return "";
      throw error;
    });
    try {
      const settings = JSON.parse(text) as JsonValue;
      return isJsonRecord(settings) ? settings : {};
    } catch {
      return {};
    }
  }

  return {
    read: (): Promise<JsonRecord> => inTurn(() => stored().catch(() => ({}))),
    /**
     * Keeps the other settings. A file that can't be read now is left alone: written anew, it would
     * lose them.
     */
    change: (changes: JsonRecord): Promise<void> =>
      inTurn(async () => {
        const settings = { ...(await stored()), ...changes };
        await mkdir(path.dirname(file), { recursive: true });
        await writeFileAtomic(file, JSON.stringify(settings));
      }),
  };
}
