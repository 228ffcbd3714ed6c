import { rm } from "node:fs/promises";

/** Removes the folder with everything in it; a missing one is fine. Waits for files held open. */
export async function removeFolder(folder: string): Promise<void> {
  await rm(folder, { recursive: true, force: true, maxRetries: 5 });
}
