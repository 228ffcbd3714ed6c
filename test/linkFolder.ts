import { symlink } from "node:fs/promises";

/** A link to a folder: Windows has a kind of its own for these, which takes no special rights. */
export async function linkFolder(folder: string, link: string): Promise<void> {
  await symlink(folder, link, "junction");
}
