import { chmod, stat } from "node:fs/promises";
import { makeFolders } from "./makeFolders.ts";

const OTHERS_WRITE = 0o002;

/**
 * Makes the folder where it is missing, and closes it to other users of this computer: what lies below
 * is its owner's alone. On Windows the profile folder sees to that.
 */
export async function makeOwnFolder(folder: string): Promise<void> {
  await makeFolders(folder);
  if (process.platform === "win32") return;
  try {
    // Never a folder that is there for everybody, such as the one for temporary files.
    if ((await stat(folder)).mode & OTHERS_WRITE) throw new Error(`"${folder}" is everybody's`);
    await chmod(folder, 0o700);
  } catch (error) {
    console.warn("The folder stays open to other users of this computer", error);
  }
}
