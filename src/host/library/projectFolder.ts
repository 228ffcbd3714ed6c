import { mkdir, readlink, stat } from "node:fs/promises";
import { entryKind } from "../files/folderEntries.ts";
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
      if (hasCode(error, "ENOENT")) throw projectsAreGone(root, error);
      if (!hasCode(error, "EEXIST")) throw error;
    }
  }
}

/**
 * The project's folder, and the one with its resources, as far as they lie here. A link leads to what is
 * somebody else's too: nothing is cleaned up there.
 */
export async function ownFolders(root: string, projectId: string): Promise<string[]> {
  const own: string[] = [];
  for (const folder of [
    projectDirectory(root, projectId),
    projectResourcesDirectory(root, projectId),
  ]) {
    if ((await entryKind(folder)) !== "folder") break;
    own.push(folder);
  }
  return own;
}

/**
 * Fails where the data folder is a link to a drive that isn't there: shown as an empty library, all
 * projects would seem lost.
 */
export async function requireLinkedDrive(root: string): Promise<void> {
  const target = await readlink(root).catch(() => undefined);
  if (target === undefined) return;
  await stat(root).catch((error: unknown) => {
    throw projectsAreGone(root, error);
  });
}

function projectsAreGone(root: string, cause: unknown): Error {
  return new Error(`The folder of the projects is gone: ${root}`, { cause });
}
