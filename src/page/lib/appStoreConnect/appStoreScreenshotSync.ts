import type { ASCScreenshotApi } from "#domain/appStoreConnect/screenshotSync/ASCScreenshotApi.ts";
import { createASCScreenshotSyncService } from "#domain/appStoreConnect/screenshotSync/createASCScreenshotSyncService.ts";
import type { ASCScreenshotSyncService } from "#domain/appStoreConnect/screenshotSync/createASCScreenshotSyncService.ts";
import type { ASCScreenshotFiles } from "#domain/appStoreConnect/screenshotSync/SyncContext.ts";
import { failureText } from "#domain/core/failureText.ts";
import { unwrapped } from "./unwrapped.ts";
import { uploadChunk } from "./uploadChunk.ts";

/** The pixels of the longest edge: the review shows the store's screenshots small. */
const PREVIEW_EDGE = 420;

const services = new Map<boolean, ASCScreenshotSyncService>();

/**
 * The one sync of a mode, the demo's or the live one. All its users share plans and results, and
 * only one of them applies at a time.
 */
export function appStoreScreenshotSync(demo: boolean): ASCScreenshotSyncService {
  const service =
    services.get(demo) ??
    createASCScreenshotSyncService({
      api: screenshotApi(demo),
      files: stagedFiles,
      isDemoMode: () => demo,
      log: (message, details = {}, error) =>
        host.appStoreConnect.uploadNote(
          message,
          details,
          error === undefined ? undefined : failureText(error),
        ),
    });
  services.set(demo, service);
  return service;
}

/** The host refuses to write when its mode is no longer the one of the sync. */
function screenshotApi(demo: boolean): ASCScreenshotApi {
  const store = host.appStoreConnect;
  return {
    listScreenshotSets: (parent) => unwrapped(store.listScreenshotSets(parent)),
    createScreenshotSet: (parent, displayType) =>
      unwrapped(store.createScreenshotSet(parent, displayType, demo)),
    listScreenshots: (setId, poll) => unwrapped(store.listScreenshots(setId, poll)),
    screenshot: (id, poll) => unwrapped(store.screenshot(id, poll)),
    listScreenshotOrder: (setId) => unwrapped(store.listScreenshotOrder(setId)),
    setScreenshotOrder: (setId, ids) => unwrapped(store.setScreenshotOrder(setId, ids, demo)),
    deleteScreenshot: (id) => unwrapped(store.deleteScreenshot(id, demo)),
    reserveScreenshot: (setId, fileName, fileSize) =>
      unwrapped(store.reserveScreenshot(setId, fileName, fileSize, demo)),
    uploadChunk: uploadChunk(demo),
    commitScreenshot: (id, file) => unwrapped(store.commitScreenshot(id, file, demo)),
  };
}

const stagedFiles: ASCScreenshotFiles = {
  beginSession: () => host.appStoreConnect.beginScreenshotSession(),
  discardSession: (sessionId) => host.appStoreConnect.discardScreenshotSession(sessionId),
  verify: (file) => host.appStoreConnect.verifyScreenshotFile(file),
  download: (sessionId, screenshot) =>
    unwrapped(host.appStoreConnect.downloadScreenshot(sessionId, screenshot, PREVIEW_EDGE)),
  demoRemovedCopy: (sessionId, file) =>
    unwrapped(host.appStoreConnect.demoRemovedScreenshot(sessionId, file)),
};
