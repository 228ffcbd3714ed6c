/** The folder in which exports are made, when the user has chosen one for all of them. */
import { readFile, rm } from "node:fs/promises";
import { join } from "node:path";
import { writeFileAtomic } from "../files/writeFileAtomic.ts";

/** "" while exports ask each time. */
export async function rememberedExportFolder(userFolder: string): Promise<string> {
  return readFile(fileIn(userFolder), "utf8").catch(() => "");
}

export function rememberExportFolder(userFolder: string, folder: string): Promise<void> {
  return writeFileAtomic(fileIn(userFolder), folder);
}

export function forgetExportFolder(userFolder: string): Promise<void> {
  return rm(fileIn(userFolder), { force: true });
}

function fileIn(userFolder: string): string {
  return join(userFolder, "export-folder.txt");
}
