/*
 * Builds the Google Play and App Store Connect services from one shell and one set of access
 * settings, then registers the handlers that expose them. Both services get the same fetch, cipher
 * and demo delay, but each has a key file and a settings file of its own in the user folder. The
 * store of screenshot files is shared: the Google Play handlers and the App Store Connect service
 * receive the same object. The upload log likewise goes to its own handlers and to the App Store
 * Connect service.
 */
import { homedir, release } from "node:os";
import path from "node:path";
import { createSecretStore } from "../secrets/createSecretStore.ts";
import type { SecretCipher } from "../secrets/SecretCipher.ts";
import type { DesktopShell } from "../shell/DesktopShell.ts";
import { createAppStoreConnectService } from "../stores/appStoreConnect/createAppStoreConnectService.ts";
import { createASCUploadLog } from "../stores/appStoreConnect/createASCUploadLog.ts";
import { createScreenshotFiles } from "../stores/createScreenshotFiles.ts";
import { createGooglePlayService } from "../stores/googlePlay/createGooglePlayService.ts";
import { screenshotStagingDirectory } from "../stores/screenshotStagingDirectory.ts";
import { platformName } from "../support/platformName.ts";
import { registerAppStoreConnectHandlers } from "./registerAppStoreConnectHandlers.ts";
import { registerGooglePlayHandlers } from "./registerGooglePlayHandlers.ts";
import { registerUploadLogHandlers } from "./registerUploadLogHandlers.ts";

/** How the stores are reached, and what keeps their keys. */
export interface StoreAccess {
  readonly fetch: typeof fetch;
  readonly cipher: SecretCipher;
  /** The pause before each answer of a demo. */
  readonly demoDelayMs?: number;
}

/** Both stores, with the screenshots that wait for their upload and the log of what was sent. */
export function registerStoreHandlers(shell: DesktopShell, access: StoreAccess): void {
  const { fetch, cipher, demoDelayMs } = access;
  const { build, userFolder } = shell;
  const inUserFolder = (name: string): string => path.join(userFolder, name);
  const files = createScreenshotFiles(
    screenshotStagingDirectory(path.join(userFolder, "Cache", "ASC-screenshots")),
    shell.makeThumbnail,
  );

  // The key goes through the cipher by way of the secret store, while the settings file is passed
  // as a bare path beside it.
  const googlePlay = createGooglePlayService({
    secrets: createSecretStore(inUserFolder("google-play-key.bin"), cipher),
    settingsFile: inUserFolder("google-play.json"),
    fetch,
    demoDelayMs,
  });
  registerGooglePlayHandlers(shell, googlePlay, files);

  // Ends the build text of the log: version 1.2.0 outside the Microsoft Store gives "1.2.0", the
  // platform with its release, then "Direct".
  const source = build.isMicrosoftStore ? "Store" : "Direct";
  const log = createASCUploadLog({
    directory: inUserFolder("Logs"),
    build: `${build.version} · ${platformName} ${release()} · ${source}`,
    home: homedir(),
  });
  registerUploadLogHandlers(shell, log);
  const appStoreConnect = createAppStoreConnectService({
    secrets: createSecretStore(inUserFolder("app-store-connect-key.bin"), cipher),
    settingsFile: inUserFolder("app-store-connect.json"),
    fetch,
    files,
    demoDelayMs,
    log,
  });
  registerAppStoreConnectHandlers(shell, appStoreConnect);
}
