import { mkdir } from "node:fs/promises";
import { hasCode } from "./hasCode.ts";

/** Creates exactly this folder; false when something of that name is already there. */
export async function createFresh(folder: string): Promise<boolean> {
  try {
    await mkdir(folder);
    return true;
  } catch (error) {
    if (hasCode(error, "EEXIST")) return false;
    throw error;
  }
}
