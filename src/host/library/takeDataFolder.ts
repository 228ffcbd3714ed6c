import { realpath } from "node:fs/promises";
import { resolve } from "node:path";
import { makeOwnFolder } from "../files/makeOwnFolder.ts";
import { claimSharedFolder } from "../files/claimFolder.ts";
import type { DesktopShell } from "../shell/DesktopShell.ts";
import { dataDirectory } from "./dataFolder.ts";
import { removeLeftovers } from "./tidyDataFolder.ts";

/**
 * Takes the projects for this run, and tidies their folder. False when another run has them, whose
 * window then comes forward: two programs would lose each other's projects and pictures.
 */
export async function takeDataFolder(shell: DesktopShell): Promise<boolean> {
  const root = dataDirectory(shell.userFolder);
  if (!process.env["ZENTARRO_DATA_DIR"]) {
    // The window opens without it too, and tells what is wrong.
    await makeOwnFolder(root).catch((error: unknown) => {
      console.warn("The folder of the projects can't be made", error);
    });
  }
  const bringForward = (): void => shell.windows[0]?.focus();
  try {
    const folder = await realpath(root).catch(() => resolve(root));
    const claim = await claimSharedFolder(folder, bringForward);
    if (!claim) {
      console.log(`Zentarro is open already with the projects in "${root}".`);
      return false;
    }
    claim.unref();
    shell.on("quit", () => {
      claim.close();
    });
  } catch (error) {
    // No reason to keep the user from the projects.
    console.warn("Whether another run has these projects can't be told", error);
  }
  void removeLeftovers(root);
  return true;
}
