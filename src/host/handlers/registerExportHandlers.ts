/*
 * Lets the page choose, remember and forget an export folder, and run an export from its beginning
 * through its writes to its end. The export's id, given out at the beginning, ties the later calls
 * to it.
 */
import {
  forgetExportFolder,
  rememberedExportFolder,
  rememberExportFolder,
} from "../exports/exportFolder.ts";
import { beginExport, finishExport, writeExportFile } from "../exports/exportSessions.ts";
import { isFolder } from "../files/isFolder.ts";
import { handleServices } from "../handleServices.ts";
import type { DesktopShell } from "../shell/DesktopShell.ts";

/** Exports go into the remembered folder, or ask for one. The dialogs are in English only. */
export function registerExportHandlers(shell: DesktopShell): void {
  handleServices(shell, {
    exportFolder: () => rememberedExportFolder(shell.userFolder),
    clearExportFolder: () => forgetExportFolder(shell.userFolder),
    chooseExportFolder: async (window) => {
      const dialog = { title: "Choose Export Folder", button: "Choose" };
      const folder = await shell.chooseFolder(dialog, window);
      // A cancelled dialog leaves the folder remembered so far as it was.
      if (!folder) return null;
      await rememberExportFolder(shell.userFolder, folder);
      return folder;
    },

    beginExport: async (rootFolderName, window) => {
      if (typeof rootFolderName !== "string") throw new Error("Invalid export folder name");
      const remembered = await rememberedExportFolder(shell.userFolder);
      const dialog = { title: "Export Screenshots", button: "Export Here" };
      // The remembered folder may have been deleted since. The one picked here instead serves this
      // export only and isn't remembered.
      const parent = (await isFolder(remembered))
        ? remembered
        : await shell.chooseFolder(dialog, window);
      return parent ? await beginExport(parent, rootFolderName, window) : null;
    },
    writeExportFile,
    finishExport: async (exportId: string, completed, reveal) => {
      const folder = await finishExport(exportId, completed === true);
      // A missing reveal counts as yes: (true, undefined) shows the folder, while (true, false)
      // and (false, true) don't.
      const isRevealed = completed === true && (reveal === undefined || reveal === true);
      if (!folder || !isRevealed) return;
      // The export is done by now, also where the system has no file manager.
      shell.openFolder(folder).catch((error: unknown) => {
        console.warn("The export's folder can't be shown", error);
      });
    },
  });
}
