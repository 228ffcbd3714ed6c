/*
 * Asks the shell for a window of fixed starting and minimum size, then hands both to
 * holdCloseUntilSaved before returning, with nothing awaited between.
 */
import { holdCloseUntilSaved } from "./holdCloseUntilSaved.ts";
import { t } from "./hostLanguage.ts";
import type { DesktopShell } from "./shell/DesktopShell.ts";

/** Opens the main window, which shows the whole application. */
export function createWindow(shell: DesktopShell): void {
  const window = shell.openWindow({
    title: t("Zentarro"),
    width: 1280,
    height: 820,
    minWidth: 900,
    minHeight: 600,
    backgroundColor: "#1e1e1e",
  });
  holdCloseUntilSaved(shell, window);
}
