import { copyFolder } from "../files/copyFolder.ts";
import { entryKind } from "../files/folderEntries.ts";
import { projectDirectory, projectResourcesDirectory } from "./dataFolder.ts";
import { isPictureOrFont } from "./isPictureOrFont.ts";
import { copyMemory } from "./translations/memoryFile.ts";

/**
 * Copies what lies in a project's folder. Where its resources are a link, only pictures and fonts are
 * taken from there: it may lead to anything.
 */
export async function copyProjectFolder(root: string, from: string, to: string): Promise<void> {
  // Also when only a part could be copied: the catalog may be in it.
  await copyFolder(projectDirectory(root, from), projectDirectory(root, to)).finally(() =>
    copyMemory(root, from, to),
  );
  const resources = projectResourcesDirectory(root, from);
  if ((await entryKind(resources)) !== "link") return;
  await copyFolder(resources, projectResourcesDirectory(root, to), isPictureOrFont);
}
