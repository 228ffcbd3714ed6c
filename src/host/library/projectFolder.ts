import { mkdir } from "node:fs/promises";
import { hasCode } from "../files/hasCode.ts";
import { projectDirectory, projectResourcesDirectory } from "./dataFolder.ts";

/**
 * Makes the project's folders where they are missing, and none above them: when the drive with the
 * projects is gone, edits must not land in an empty folder that has taken its place.
 */
export async function makeProjectFolder(root: string, projectId: string): Promise<void> {
  for (const folder of [
    projectDirectory(root, projectId),
    projectResourcesDirectory(root, projectId),
  ]) {
    try {
      await mkdir(folder);
    } catch (error) {
      if (hasCode(error, "ENOENT")) {
        throw new Error(`The folder of the projects is gone: ${root}`, { cause: error });
      }
      if (!hasCode(error, "EEXIST")) throw error;
    }
  }
}
