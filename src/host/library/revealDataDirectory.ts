import { mkdir } from "node:fs/promises";
import { failureText } from "#domain/core/failureText.ts";
import { t } from "../hostLanguage.ts";
import type { DesktopShell } from "../shell/DesktopShell.ts";
import { dataDirectory } from "./dataFolder.ts";

/**
 * Opens the data folder in the file manager, creating it before the first project. Where that fails, a
 * box says so and names the folder.
 */
export async function revealDataDirectory(shell: DesktopShell): Promise<void> {
  const folder = dataDirectory(shell.userFolder);
  try {
    await mkdir(folder, { recursive: true });
    await shell.openFolder(folder);
  } catch (error) {
    console.error(`The projects folder "${folder}" can't be shown`, error);
    await shell.showMessage({
      kind: "warning",
      message: t("Couldn't show the projects folder."),
      detail: `${folder}\n${failureText(error)}`,
      buttons: [t("OK")],
      defaultButton: 0,
      dismissAnswer: 0,
    });
  }
}
