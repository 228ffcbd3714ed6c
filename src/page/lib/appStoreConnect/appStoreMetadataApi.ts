/*
 * Turns the host's App Store Connect calls into one object with which the page reads apps,
 * versions and texts and writes the texts back. Each method passes its arguments to the host and
 * the answer to `unwrapped`, so callers get the plain value or a thrown error. Reads name no mode;
 * writes carry `expectedDemo` along as their last argument.
 */
import type { ASCAppWithVersions } from "#domain/appStoreConnect/records/ASCAppWithVersions.ts";
import type { ASCVersionApi } from "#domain/appStoreConnect/ASCVersionApi.ts";
import type { ASCMetadataApi } from "#domain/appStoreConnect/metadata/ASCMetadataApi.ts";
import { unwrapped } from "./unwrapped.ts";

/** The apps of the account and their texts. */
export interface AppStoreMetadataApi extends ASCMetadataApi, ASCVersionApi {
  listAppsWithVersions(): Promise<readonly ASCAppWithVersions[]>;
}

/** The host refuses to write in another mode than the given one; without, it writes in either. */
export function appStoreMetadataApi(expectedDemo?: boolean): AppStoreMetadataApi {
  const store = host.appStoreConnect;
  return {
    listAppsWithVersions: () => unwrapped(store.listAppsWithVersions()),
    listAppStoreVersions: (appId) => unwrapped(store.listAppStoreVersions(appId)),
    listLocalizations: (versionId) => unwrapped(store.listLocalizations(versionId)),
    listAppInfos: (appId) => unwrapped(store.listAppInfos(appId)),
    listAppInfoLocalizations: (infoId) => unwrapped(store.listAppInfoLocalizations(infoId)),
    // From here on the methods write, so a new one must pass `expectedDemo` too; without it, the
    // host would accept the write in either mode.
    updateVersionLocalization: (id, attributes) =>
      unwrapped(store.updateVersionLocalization(id, attributes, expectedDemo)),
    createVersionLocalization: (versionId, locale, attributes) =>
      unwrapped(store.createVersionLocalization(versionId, locale, attributes, expectedDemo)),
    updateAppInfoLocalization: (id, attributes) =>
      unwrapped(store.updateAppInfoLocalization(id, attributes, expectedDemo)),
    updateAppStoreVersion: (versionId, attributes) =>
      unwrapped(store.updateAppStoreVersion(versionId, attributes, expectedDemo)),
  };
}
