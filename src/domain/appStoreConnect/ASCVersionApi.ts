import type { ASCAppStoreVersion } from "./records/ASCAppStoreVersion.ts";
import type { ASCAppStoreVersionLocalization } from "./records/ASCAppStoreVersionLocalization.ts";

/** Reads the versions of an app; each call fails with a `StoreCallError`. */
export interface ASCVersionApi {
  listAppStoreVersions(appId: string): Promise<readonly ASCAppStoreVersion[]>;
  listLocalizations(versionId: string): Promise<readonly ASCAppStoreVersionLocalization[]>;
}
