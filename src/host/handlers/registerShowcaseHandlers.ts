import { loadShowcaseSettings, saveShowcaseSettings } from "../exports/showcaseSettings.ts";
import { handleServices } from "../handleServices.ts";
import { dataDirectory } from "../library/dataFolder.ts";
import type { DesktopShell } from "../shell/DesktopShell.ts";

/** The settings of showcase sheets, which all projects share. */
export function registerShowcaseHandlers(shell: DesktopShell): void {
  const dataFolder = (): string => dataDirectory(shell.userFolder);

  handleServices(shell, {
    loadShowcaseSettings: () => loadShowcaseSettings(dataFolder()),
    saveShowcaseSettings: (config: string, background: Uint8Array | null | undefined) =>
      saveShowcaseSettings(dataFolder(), config, background),
  });
}
