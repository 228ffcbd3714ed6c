/** What the application does once with its data folder at every start. */
import { chmod, readdir, rm } from "node:fs/promises";
import { join } from "node:path";
import { isTemporaryFile } from "../files/writeFileAtomic.ts";
import { projectDirectory, projectResourcesDirectory } from "./dataFolder.ts";

/** Removes what saves left behind that were killed. Nothing else may write there meanwhile. */
export async function removeLeftovers(root: string): Promise<void> {
  const projects = await readdir(join(root, "projects")).catch(() => []);
  const folders = [
    root,
    ...projects.flatMap((id) => [projectDirectory(root, id), projectResourcesDirectory(root, id)]),
  ];
  for (const folder of folders) {
    const names = await readdir(folder).catch(() => []);
    for (const name of names.filter(isTemporaryFile)) {
      await rm(join(folder, name), { force: true }).catch((error: unknown) => {
        console.warn("A leftover couldn't be removed", error);
      });
    }
  }
}

/** Projects and settings are their owner's alone; on Windows the profile folder sees to that. */
export async function closeToOthers(folder: string): Promise<void> {
  if (process.platform === "win32") return;
  await chmod(folder, 0o700).catch((error: unknown) => {
    console.warn("The folder stays open to other users of this computer", error);
  });
}
