import { mkdir } from "node:fs/promises";
import type { DesktopShell } from "../shell/DesktopShell.ts";
import { dataDirectory } from "./dataFolder.ts";

/** Opens the data folder in the file manager, creating it before the first project. */
export async function revealDataDirectory(shell: DesktopShell): Promise<void> {
  const folder = dataDirectory(shell.userFolder);
  await mkdir(folder, { recursive: true });
  await shell.openFolder(folder);
}
