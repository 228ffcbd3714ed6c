import { hasCode } from "./hasCode.ts";

/** Undefined for a file or folder that another program has removed since it was listed. */
export async function unlessVanished<T>(found: Promise<T>): Promise<T | undefined> {
  try {
    return await found;
  } catch (error) {
    if (hasCode(error, "ENOENT")) return undefined;
    throw error;
  }
}
