import type { ASCAppInfo } from "../records/ASCAppInfo.ts";
import type { ASCAppInfoLocalization } from "../records/ASCAppInfoLocalization.ts";
import type { ASCAppStoreVersionLocalization } from "../records/ASCAppStoreVersionLocalization.ts";

/** Values of a store record by the store's names for them. */
export type ASCChanges = Readonly<Record<string, string>>;

/** What editing a listing asks of the store; each call fails with a `StoreCallError`. */
export interface ASCMetadataApi {
  listAppInfos(appId: string): Promise<readonly ASCAppInfo[]>;
  listAppInfoLocalizations(appInfoId: string): Promise<readonly ASCAppInfoLocalization[]>;
  updateVersionLocalization(localizationId: string, attributes: ASCChanges): Promise<void>;
  createVersionLocalization(
    versionId: string,
    locale: string,
    attributes?: ASCChanges,
  ): Promise<ASCAppStoreVersionLocalization>;
  updateAppInfoLocalization(localizationId: string, attributes: ASCChanges): Promise<void>;
  updateAppStoreVersion(versionId: string, attributes: { copyright: string }): Promise<void>;
}
