/*
 * Answers two requests: writing a backup of the data directory to a path the user picks, and
 * putting together the diagnostics text. Both start from the directory that dataDirectory derives
 * from the shell's user folder.
 */
import { statfs } from "node:fs/promises";
import { release } from "node:os";
import { ProjectIndex } from "#domain/project/ProjectIndex.ts";
import { handleServices } from "../handleServices.ts";
import { interfaceLocale, t } from "../hostLanguage.ts";
import { dataDirectory } from "../library/dataFolder.ts";
import { readIndex } from "../library/projectIndexFile.ts";
import type { DesktopShell } from "../shell/DesktopShell.ts";
import { createBackup, suggestedBackupName } from "../support/createBackup.ts";
import { diagnosticsText } from "../support/diagnosticsText.ts";
import { platformName } from "../support/platformName.ts";

/** Backups, and the diagnostics that a user sends along with a question. */
export function registerSupportHandlers(shell: DesktopShell): void {
  handleServices(shell, {
    createBackup: async (window) => {
      const filters = [{ name: t("ZIP Archive"), extensions: ["zip"] }];
      const dialog = { title: t("Create Backup…"), fileName: suggestedBackupName(), filters };
      const destination = await shell.chooseSavePath(dialog, window);
      // A dismissed dialog gives no path, and false tells the caller that no backup was made. A
      // backup that fails rejects instead, so it can't be taken for a cancelled one.
      if (!destination) return false;
      await createBackup(dataDirectory(shell.userFolder), destination);
      return true;
    },
    diagnostics: async () => {
      const root = dataDirectory(shell.userFolder);
      return diagnosticsText({
        version: shell.build.version,
        platformName,
        release: release(),
        isMicrosoftStore: shell.build.isMicrosoftStore,
        language: interfaceLocale(),
        projectCount: ProjectIndex.visibleProjects(await readIndex(root)).length,
        freeMegabytes: await freeMegabytes(root),
      });
    },
  });
}

/** Undefined where the volume can't be asked, such as before the folder exists. */
async function freeMegabytes(folder: string): Promise<number | undefined> {
  try {
    const { bavail, bsize } = await statfs(folder);
    // Blocks reserved for privileged users aren't in bavail. Megabytes are decimal and rounded
    // down: 250,000 blocks of 4096 bytes are 1,024,000,000 bytes, which gives 1024.
    return Math.floor((bavail * bsize) / 1_000_000);
  } catch {
    // A failed query costs the diagnostics only this one figure, not the whole text.
    return undefined;
  }
}
