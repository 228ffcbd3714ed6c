/*
 * Answers questions about the running application and restarts it on request.
 */
import { handleServices } from "../handleServices.ts";
import type { DesktopShell } from "../shell/DesktopShell.ts";

/** The application's version, its start and its restart. */
export function registerApplicationHandlers(shell: DesktopShell): void {
  handleServices(shell, {
    appVersion: () => shell.build.version,
    restartApp: () => {
      shell.relaunch();
      shell.quit();
    },
    onboardingMode: () => {
      // Force wins when both variables are switched on.
      if (isSwitchedOn("ZENTARRO_FORCE_ONBOARDING")) return "force";
      return isSwitchedOn("ZENTARRO_SKIP_ONBOARDING") ? "skip" : "normal";
    },
  });
}

/**
 * Unset, empty, "0" and "FALSE" count as off; anything else, even "no", counts as on.
 */
function isSwitchedOn(variable: string): boolean {
  const value = process.env[variable] ?? "";
  return !["", "0", "false"].includes(value.toLowerCase());
}
