/*
 * Passes update requests on to the update service, and registers them even when there is none.
 */
import { handleServices } from "../handleServices.ts";
import type { DesktopShell } from "../shell/DesktopShell.ts";
import type { UpdateService } from "../updates/createUpdateService.ts";

/** Updates; `updates` is absent where the application doesn't update itself. */
export function registerUpdateHandlers(shell: DesktopShell, updates?: UpdateService): void {
  handleServices(shell, {
    updateSettings: () => updates?.settings() ?? { available: false, automaticChecks: false },
    // Only a literal true turns the checks on; whatever else the page sends turns them off.
    setAutomaticUpdateChecks: (enabled) => updates?.setAutomaticChecks(enabled === true),
    checkForUpdates: () => updates?.checkForUpdates(),
  });
}
