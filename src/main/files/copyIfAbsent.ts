import { constants, copyFile } from "node:fs/promises";
import { hasCode } from "./hasCode.ts";

/** A file of the target's name stays as it is. */
export async function copyIfAbsent(from: string, to: string): Promise<void> {
  try {
    await copyFile(from, to, constants.COPYFILE_EXCL);
  } catch (error) {
    if (!hasCode(error, "EEXIST")) throw error;
  }
}
