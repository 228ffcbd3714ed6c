import { readdir, realpath } from "node:fs/promises";
import { join } from "node:path";
import { projectResourcesDirectory } from "./dataFolder.ts";

/**
 * Whether another project of the library reaches this one's resources by a link: it needs pictures that
 * this one doesn't name.
 */
export async function areSharedResources(root: string, projectId: string): Promise<boolean> {
  const placeOf = (id: string): Promise<string | undefined> =>
    realpath(projectResourcesDirectory(root, id)).catch(() => undefined);
  const here = await placeOf(projectId);
  const others = (await readdir(join(root, "projects"))).filter((id) => id !== projectId);
  const places = await Promise.all(others.map(placeOf));
  return here !== undefined && places.includes(here);
}
