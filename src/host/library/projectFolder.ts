import { mkdir, readlink, stat } from "node:fs/promises";
import { dirname } from "node:path";
import { entryKind } from "../files/folderEntries.ts";
import { hasCode } from "../files/hasCode.ts";
import { isFolder } from "../files/isFolder.ts";
import { projectDirectory, projectResourcesDirectory } from "./dataFolder.ts";

/**
 * Makes the folder of the project's resources where it is missing, and none above it: when another program
 * has deleted the project, or the drive with all of them is gone, edits must not land in an empty folder
 * that has taken its place.
 */
export async function makeResourcesFolder(root: string, projectId: string): Promise<void> {
  try {
    await mkdir(projectResourcesDirectory(root, projectId));
  } catch (error) {
    if (hasCode(error, "EEXIST")) return;
    if (!hasCode(error, "ENOENT")) throw error;
    throw (await isOutOfReach(root, projectId)) ? projectsAreGone(root, error) : projectIsGone();
  }
}

/** Whether a drive is gone that the project would lie on. */
export async function isOutOfReach(root: string, projectId: string): Promise<boolean> {
  const folder = projectDirectory(root, projectId);
  if (!(await isFolder(dirname(folder)))) return true;
  return (await entryKind(folder)) === "link" && !(await isFolder(folder));
}

export function projectIsGone(): Error {
  return new Error("Another program deleted, moved or renamed this project.");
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
