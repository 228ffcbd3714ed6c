/*
 * Deletes a project's folder as a whole, or empties it around the resources while another project
 * shares them.
 */
import { readdir } from "node:fs/promises";
import { join } from "node:path";
import { removeFolder } from "../files/removeFolder.ts";
import { areSharedResources } from "./areSharedResources.ts";
import { projectDirectory } from "./dataFolder.ts";
import { ownFolders } from "./projectFolder.ts";

/** Removes the project's files, but for resources that another project uses by a link. */
export async function removeProjectFolder(root: string, projectId: string): Promise<void> {
  const folder = projectDirectory(root, projectId);
  const [, resources] = await ownFolders(root, projectId);
  if (resources === undefined || !(await areSharedResources(root, projectId))) {
    await removeFolder(folder);
    return;
  }
  for (const name of await readdir(folder)) {
    const path = join(folder, name);
    // The paths are compared as strings, so `ownFolders` has to give the resources folder in the
    // form that this `join` makes.
    if (path !== resources) await removeFolder(path);
  }
}
