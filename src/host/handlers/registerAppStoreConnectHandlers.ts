/*
 * Connects the page's App Store Connect calls to the API of the current mode, live or demo. Most
 * handlers go through one helper that first gets the API from the service, then checks the
 * arguments and runs the call, and wraps the outcome in a StoreResult. Calls that change something
 * in the store also pass the mode that the page planned them in, while reads take the mode as it
 * is. Uploads share a map of running transfers, through which a separate notice can stop them.
 */
import { readFile } from "node:fs/promises";
import type { ASCPlatform } from "#domain/appStoreConnect/ASCPlatform.ts";
import type { ASCUploadOperation } from "#domain/appStoreConnect/records/ASCUploadOperation.ts";
import type { Size } from "#domain/core/geometry.ts";
import { failureWording } from "#domain/core/WordedError.ts";
import { wording } from "#domain/core/Wording.ts";
import { StoreCallError } from "#domain/store/StoreCallError.ts";
import { StoreResult } from "#domain/store/StoreResult.ts";
import type { ASCTextAttributes, PollOptions } from "#shared/services/appStoreConnectServices.ts";
import { handleServices } from "../handleServices.ts";
import { t } from "../hostLanguage.ts";
import type { DesktopShell } from "../shell/DesktopShell.ts";
import { authFailure } from "../stores/appStoreConnect/appStoreConnectAuth.ts";
import type { AppStoreConnectApi } from "../stores/appStoreConnect/createAppStoreConnectApi.ts";
import type { AppStoreConnectService } from "../stores/appStoreConnect/createAppStoreConnectService.ts";
import { registerExperimentHandlers } from "./registerExperimentHandlers.ts";
import { registerScreenshotFileHandlers } from "./registerScreenshotFileHandlers.ts";
import { parentOf, stagedFileOf, textOf } from "./storeArguments.ts";

/**
 * Serves `host.appStoreConnect`. What the store refuses comes back as data. The mode is looked at
 * before the arguments: work planned in the other mode may name what this one doesn't know.
 */
export function registerAppStoreConnectHandlers(
  shell: DesktopShell,
  service: AppStoreConnectService,
): void {
  // These two install further services of the same group. Each service is registered under its
  // full name, so the group can be spread over several calls.
  registerExperimentHandlers(shell, service);
  registerScreenshotFileHandlers(shell, service);

  // The API is awaited before run starts, and run holds the argument checks; that keeps the mode
  // check first. Checking an argument outside run would turn this order round. Without
  // expectedDemo the service gets undefined.
  const call = <T>(
    run: (api: AppStoreConnectApi) => Promise<T>,
    expectedDemo?: boolean,
  ): Promise<StoreResult<T>> =>
    StoreResult.of(async () => await run(await service.api(expectedDemo)));

  /** The transfers that run, by their staged file. */
  const transfers = new Map<string, AbortController>();

  handleServices(shell, {
    appStoreConnect: {
      status: () => service.status(),
      // Wrong types are thrown here directly, outside StoreResult, so they don't come back as a
      // result of the store.
      setIdentifiers: (issuerId, keyId) => {
        if (typeof issuerId !== "string" || typeof keyId !== "string") {
          throw new Error("Invalid identifiers");
        }
        return service.setIdentifiers(issuerId, keyId);
      },
      // Answers null when the user picks no file, and otherwise a StoreResult. The page can so
      // tell a closed dialog from a failed import.
      importKey: async (window) => {
        const filters = [
          { name: t("Private key"), extensions: ["p8"] },
          { name: t("All files"), extensions: ["*"] },
        ];
        const dialog = { title: t("Choose the .p8 private key"), filters };
        const [file] = await shell.chooseFiles(dialog, window);
        if (file === undefined) return null;
        // Reading the file lies inside the wrapper too, so an unreadable file is handled like a
        // key that the service refuses.
        return await StoreResult.of(async () => {
          try {
            return await service.importPrivateKey(await readFile(file, "utf8"));
          } catch (error) {
            // An error that is already a StoreCallError keeps its own details. Others, such as a
            // failed read, become an authentication failure whose text carries the cause in place
            // of %@.
            if (error instanceof StoreCallError) throw error;
            throw authFailure(
              wording("Could not import the private key: %@", failureWording(error)),
            );
          }
        });
      },
      removeKey: () => service.removePrivateKey(),
      clearCredentials: () => service.clearCredentials(),
      // Only a real true switches the demo on; 1, "true" or a missing value switch it off.
      setDemoMode: (on) => service.setDemoMode(on === true),
      updateDemoContext: (localeCodes: readonly string[], rowSizes: readonly Size[]) => {
        service.updateDemoContext(localeCodes, rowSizes);
      },
      testConnection: () => call((api) => api.testConnection()),

      // Doesn't use the helper: the icon comes back bare, or null when there is none, and a
      // failure rejects the request instead of arriving as a StoreResult.
      appIcon: async (bundleId) => {
        const api = await service.api();
        return (await api.appIcon(textOf(bundleId, "bundle id"))) ?? null;
      },
      listAppsWithVersions: () => call((api) => api.listAppsWithVersions()),
      listAppStoreVersions: (appId) =>
        call((api) => api.listAppStoreVersions(textOf(appId, "app id"))),
      listLocalizations: (versionId) =>
        call((api) => api.listLocalizations(textOf(versionId, "version id"))),
      // The page's expected mode goes to the service along with the call, here and in the other
      // calls that change the store's data.
      createAppStoreVersion: (appId, platform: ASCPlatform, version, expectedDemo: boolean) =>
        call(
          (api) =>
            api.createAppStoreVersion(
              textOf(appId, "app id"),
              platform,
              textOf(version, "version"),
            ),
          expectedDemo,
        ),
      createVersionLocalization: (
        versionId,
        locale,
        attributes: ASCTextAttributes,
        expectedDemo: boolean,
      ) =>
        call(
          (api) =>
            api.createVersionLocalization(
              textOf(versionId, "version id"),
              textOf(locale, "locale"),
              attributes,
            ),
          expectedDemo,
        ),
      listAppInfos: (appId) => call((api) => api.listAppInfos(textOf(appId, "app id"))),
      listAppInfoLocalizations: (appInfoId) =>
        call((api) => api.listAppInfoLocalizations(textOf(appInfoId, "app info id"))),
      updateVersionLocalization: (id, attributes: ASCTextAttributes, expectedDemo: boolean) =>
        call(
          (api) => api.updateVersionLocalization(textOf(id, "localization id"), attributes),
          expectedDemo,
        ),
      updateAppInfoLocalization: (id, attributes: ASCTextAttributes, expectedDemo: boolean) =>
        call(
          (api) => api.updateAppInfoLocalization(textOf(id, "localization id"), attributes),
          expectedDemo,
        ),
      updateAppStoreVersion: (id, attributes: ASCTextAttributes, expectedDemo: boolean) =>
        call(
          (api) => api.updateAppStoreVersion(textOf(id, "version id"), attributes),
          expectedDemo,
        ),

      listScreenshotSets: (parent) => call((api) => api.listScreenshotSets(parentOf(parent))),
      screenshotCounts: (parent) => call((api) => api.screenshotCounts(parentOf(parent))),
      createScreenshotSet: (parent, displayType, expectedDemo: boolean) =>
        call(
          (api) => api.createScreenshotSet(parentOf(parent), textOf(displayType, "display type")),
          expectedDemo,
        ),
      deleteScreenshotSet: (setId, expectedDemo: boolean) =>
        call((api) => api.deleteScreenshotSet(setIdOf(setId)), expectedDemo),
      listScreenshots: (setId, poll: PollOptions) =>
        call((api) => api.listScreenshots(setIdOf(setId), poll)),
      screenshot: (id, poll: PollOptions) =>
        call((api) => api.screenshot(screenshotIdOf(id), poll)),
      listScreenshotOrder: (setId) => call((api) => api.listScreenshotOrder(setIdOf(setId))),
      setScreenshotOrder: (setId, screenshotIds: readonly string[], expectedDemo: boolean) =>
        call((api) => api.setScreenshotOrder(setIdOf(setId), screenshotIds), expectedDemo),
      deleteScreenshot: (id, expectedDemo: boolean) =>
        call((api) => api.deleteScreenshot(screenshotIdOf(id)), expectedDemo),
      reserveScreenshot: (setId, fileName, fileSize: number, expectedDemo: boolean) =>
        call(
          (api) => api.reserveScreenshot(setIdOf(setId), textOf(fileName, "file name"), fileSize),
          expectedDemo,
        ),
      // Sends one part of a staged file. The operation says which range to read, and the host
      // reads it itself, so the page passes only a reference to the file and not its bytes.
      uploadChunk: (operation: ASCUploadOperation, file, expectedDemo: boolean) =>
        call(async (api) => {
          const { offset, length } = operation;
          const staged = stagedFileOf(file);
          const transfer = new AbortController();
          // Registered before the read, so that a stop during the read counts as well: the upload
          // then receives a signal that is already aborted. A later entry with the same id
          // replaces this one, and a stop reaches the entry set last.
          transfers.set(staged.id, transfer);
          try {
            const chunk = await service.files.readRange(staged, offset, length);
            await api.uploadChunk(operation, chunk, transfer.signal);
          } finally {
            // Runs after success, failure and abort alike. An entry left behind would keep a
            // finished controller in the map.
            transfers.delete(staged.id);
          }
        }, expectedDemo),
      // Does nothing when no transfer of the file is running. It only gives the signal and doesn't
      // wait; the outcome shows in the answer to the uploadChunk call that was stopped.
      stopUpload: (file) => transfers.get(stagedFileOf(file).id)?.abort(),
      // The checksum is asked of the host's own staged file by its reference; the page doesn't
      // supply one.
      commitScreenshot: (id, file, expectedDemo: boolean) =>
        call(
          async (api) =>
            await api.commitScreenshot(screenshotIdOf(id), service.files.md5(stagedFileOf(file))),
          expectedDemo,
        ),

      listCustomProductPages: (appId) =>
        call((api) => api.listCustomProductPages(textOf(appId, "app id"))),
      listCustomProductPageVersions: (pageId) =>
        call((api) => api.listCustomProductPageVersions(textOf(pageId, "page id"))),
      listCustomProductPageLocalizations: (versionId) =>
        call((api) => api.listCustomProductPageLocalizations(textOf(versionId, "version id"))),
      createCustomProductPageLocalization: (versionId, locale, expectedDemo: boolean) =>
        call(
          (api) =>
            api.createCustomProductPageLocalization(
              textOf(versionId, "version id"),
              textOf(locale, "locale"),
            ),
          expectedDemo,
        ),
    },
  });
}

/**
 * Gives the calls that take a set id one label for it, so that their failures read the same.
 */
function setIdOf(value: unknown): string {
  return textOf(value, "screenshot set id");
}

function screenshotIdOf(value: unknown): string {
  return textOf(value, "screenshot id");
}
