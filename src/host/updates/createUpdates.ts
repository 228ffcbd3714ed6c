import { join } from "node:path";
import { t } from "../hostLanguage.ts";
import { UPDATE_FEED_URL, VERSION_HISTORY_URL } from "#shared/product.ts";
import type { DesktopShell } from "../shell/DesktopShell.ts";
import { createFeedSource } from "./createFeedSource.ts";
import { createUpdateService, type UpdateService } from "./createUpdateService.ts";

/**
 * The update service of an installed application. A downloaded update is installed when the
 * application ends, which "Install and Relaunch" asks for at once.
 */
export function createUpdates(shell: DesktopShell, feedUrl = UPDATE_FEED_URL): UpdateService {
  const source = createFeedSource({
    feedUrl,
    keyFile: join(shell.build.resources, "update-key.pem"),
    currentVersion: shell.build.version,
    folder: join(shell.userFolder, "Cache", "updates"),
  });
  let isRelaunching = false;

  const updates = createUpdateService({
    source,
    settingsFile: join(shell.userFolder, "updates.json"),
    currentVersion: shell.build.version,
    prompt: (box) => shell.showMessage({ title: t("Software Update"), ...box }, shell.windows[0]),
    showProgress: (fraction) => shell.setProgress(fraction),
    openVersionHistory: () => shell.openUrl(VERSION_HISTORY_URL),
    installAndRelaunch: () => {
      // Stays so when the user keeps the window open: the next end installs too.
      isRelaunching = true;
      shell.quit();
    },
  });
  shell.on("quit", () => {
    updates.stop();
    source.install(isRelaunching).catch((error: unknown) => {
      console.error("The update could not be installed", error);
    });
  });
  return updates;
}
