import type { ASCAppInfo } from "#domain/appStoreConnect/records/ASCAppInfo.ts";
import type { ASCAppInfoLocalization } from "#domain/appStoreConnect/records/ASCAppInfoLocalization.ts";
import type { ASCAppScreenshot } from "#domain/appStoreConnect/records/ASCAppScreenshot.ts";
import type { ASCAppScreenshotSet } from "#domain/appStoreConnect/records/ASCAppScreenshotSet.ts";
import type { ASCAppStoreVersion } from "#domain/appStoreConnect/records/ASCAppStoreVersion.ts";
import type { ASCAppStoreVersionLocalization } from "#domain/appStoreConnect/records/ASCAppStoreVersionLocalization.ts";
import type { ASCAppWithVersions } from "#domain/appStoreConnect/records/ASCAppWithVersions.ts";
import type {
  ASCCustomProductPage,
  ASCCustomProductPageVersion,
} from "#domain/appStoreConnect/records/ASCCustomProductPage.ts";
import type { ASCExperiment } from "#domain/appStoreConnect/experiments/ASCExperiment.ts";
import type {
  ASCExperimentTreatment,
  ASCTreatmentLocalization,
} from "#domain/appStoreConnect/experiments/ASCExperimentTreatment.ts";
import type { ASCPlatform } from "#domain/appStoreConnect/ASCPlatform.ts";
import type { ASCScreenshotSetParent } from "#domain/appStoreConnect/ASCScreenshotSetParent.ts";
import type { ASCUploadOperation } from "#domain/appStoreConnect/records/ASCUploadOperation.ts";
import type { AppStoreConnectStatus } from "#domain/appStoreConnect/AppStoreConnectStatus.ts";
import type { Size } from "#domain/core/geometry.ts";
import type { StagedScreenshotFile } from "#domain/store/StagedScreenshotFile.ts";
import type { StoreResult } from "#domain/store/StoreResult.ts";
import type { EncodedImage } from "../EncodedImage.ts";
import type { CreativeAssetRequest } from "./creativeAssets.ts";
import { notice, request } from "./declare.ts";

/** A lookup that the caller repeats itself is tried once. */
export interface PollOptions {
  readonly singleAttempt?: boolean;
}

/** Texts by the names that the store gives them; null clears one. */
export type ASCTextAttributes = Readonly<Record<string, string | null>>;

type Result<T> = StoreResult<T>;
type Id = string;

const experiments = {
  listExperiments: request<(appId: Id, demo: boolean) => Result<readonly ASCExperiment[]>>(2),
  experiment: request<(experimentId: Id, demo: boolean) => Result<ASCExperiment>>(2),
  /** The traffic proportion is a whole number of per cent. */
  createExperiment:
    request<
      (
        appId: Id,
        platform: ASCPlatform,
        name: string,
        trafficProportion: number,
        demo: boolean,
      ) => Result<ASCExperiment>
    >(5),
  startExperiment: request<(experimentId: Id, demo: boolean) => Result<ASCExperiment>>(2),
  listTreatments:
    request<(experimentId: Id, demo: boolean) => Result<readonly ASCExperimentTreatment[]>>(2),
  createTreatment:
    request<(experimentId: Id, name: string, demo: boolean) => Result<ASCExperimentTreatment>>(3),
  listTreatmentLocalizations:
    request<(treatmentId: Id, demo: boolean) => Result<readonly ASCTreatmentLocalization[]>>(2),
  createTreatmentLocalization:
    request<(treatmentId: Id, locale: string, demo: boolean) => Result<ASCTreatmentLocalization>>(
      3,
    ),
  submitExperimentForReview:
    request<(appId: Id, platform: ASCPlatform, experimentId: Id, demo: boolean) => Result<void>>(4),
};

const uploadLog = {
  /** Asks where to save a copy of the upload log; false when the user cancelled. */
  exportUploadLog: request<() => boolean>(0),
  uploadNote:
    notice<
      (
        message: string,
        details: Readonly<Record<string, string | number | boolean>>,
        error?: string,
      ) => void
    >(3),
};

const account = {
  status: request<() => AppStoreConnectStatus>(0),
  setIdentifiers: request<(issuerId: string, keyId: string) => AppStoreConnectStatus>(2),
  /** Asks for the ".p8" private key; null when the user cancelled. */
  importKey: request<() => Result<AppStoreConnectStatus> | null>(0),
  removeKey: request<() => AppStoreConnectStatus>(0),
  clearCredentials: request<() => AppStoreConnectStatus>(0),
  setDemoMode: request<(on: boolean) => AppStoreConnectStatus>(1),
  /** Shapes the demo's app after the open project: its languages, and its rows' screenshots. */
  updateDemoContext:
    request<(localeCodes: readonly string[], rowSizes: readonly Size[]) => void>(2),
  /** A sentence for the user. */
  testConnection: request<() => Result<string>>(0),
};

const apps = {
  /** The app's public icon. */
  appIcon: request<(bundleId: string) => Uint8Array | null>(1),
  listAppsWithVersions: request<() => Result<readonly ASCAppWithVersions[]>>(0),
  listAppStoreVersions: request<(appId: Id) => Result<readonly ASCAppStoreVersion[]>>(1),
  listLocalizations:
    request<(versionId: Id) => Result<readonly ASCAppStoreVersionLocalization[]>>(1),
  createAppStoreVersion:
    request<
      (
        appId: Id,
        platform: ASCPlatform,
        versionString: string,
        expectedDemo?: boolean,
      ) => Result<ASCAppStoreVersion>
    >(4),
  createVersionLocalization:
    request<
      (
        versionId: Id,
        locale: string,
        attributes: ASCTextAttributes | undefined,
        expectedDemo?: boolean,
      ) => Result<ASCAppStoreVersionLocalization>
    >(4),
  listAppInfos: request<(appId: Id) => Result<readonly ASCAppInfo[]>>(1),
  listAppInfoLocalizations:
    request<(appInfoId: Id) => Result<readonly ASCAppInfoLocalization[]>>(1),
  updateVersionLocalization: request<UpdateTexts>(3),
  updateAppInfoLocalization: request<UpdateTexts>(3),
  updateAppStoreVersion: request<UpdateTexts>(3),
};

type UpdateTexts = (id: Id, attributes: ASCTextAttributes, expectedDemo?: boolean) => Result<void>;

const screenshots = {
  listScreenshotSets:
    request<(parent: ASCScreenshotSetParent) => Result<readonly ASCAppScreenshotSet[]>>(1),
  /** The counts by the display type's value in the store. */
  screenshotCounts:
    request<(parent: ASCScreenshotSetParent) => Result<Readonly<Record<string, number>>>>(1),
  createScreenshotSet:
    request<
      (
        parent: ASCScreenshotSetParent,
        displayType: string,
        expectedDemo?: boolean,
      ) => Result<ASCAppScreenshotSet>
    >(3),
  deleteScreenshotSet: request<(setId: Id, expectedDemo?: boolean) => Result<void>>(2),
  listScreenshots:
    request<(setId: Id, poll?: PollOptions) => Result<readonly ASCAppScreenshot[]>>(2),
  screenshot: request<(screenshotId: Id, poll?: PollOptions) => Result<ASCAppScreenshot>>(2),
  /** The ids of the set's screenshots. */
  listScreenshotOrder: request<(setId: Id) => Result<readonly Id[]>>(1),
  setScreenshotOrder:
    request<(setId: Id, screenshotIds: readonly Id[], expectedDemo?: boolean) => Result<void>>(3),
  deleteScreenshot: request<(screenshotId: Id, expectedDemo?: boolean) => Result<void>>(2),
  /** The new screenshot tells where its bytes go. */
  reserveScreenshot:
    request<
      (
        setId: Id,
        fileName: string,
        fileSize: number,
        expectedDemo?: boolean,
      ) => Result<ASCAppScreenshot>
    >(4),
  /** Sends the part of the file that the operation names. */
  uploadChunk:
    request<
      (
        operation: ASCUploadOperation,
        file: StagedScreenshotFile,
        expectedDemo?: boolean,
      ) => Result<void>
    >(3),
  /** Cuts short what is being sent of the file: its upload fails. */
  stopUpload: notice<(file: StagedScreenshotFile) => void>(1),
  /** Says that all bytes are sent. */
  commitScreenshot:
    request<(screenshotId: Id, file: StagedScreenshotFile, expectedDemo?: boolean) => Result<void>>(
      3,
    ),
};

const productPages = {
  listCustomProductPages: request<(appId: Id) => Result<readonly ASCCustomProductPage[]>>(1),
  listCustomProductPageVersions:
    request<(pageId: Id) => Result<readonly ASCCustomProductPageVersion[]>>(1),
  listCustomProductPageLocalizations:
    request<(versionId: Id) => Result<readonly ASCAppStoreVersionLocalization[]>>(1),
  createCustomProductPageLocalization:
    request<
      (
        versionId: Id,
        locale: string,
        expectedDemo?: boolean,
      ) => Result<ASCAppStoreVersionLocalization>
    >(3),
  /** The value is that of the operation in `CreativeAssetOperations`. */
  creativeAsset: request<(request: CreativeAssetRequest, demo: boolean) => Result<unknown>>(2),
};

/** Screenshots wait as files of a session, which goes with all that it holds. */
const stagedFiles = {
  beginScreenshotSession: request<() => string>(0),
  discardScreenshotSession: request<(sessionId: Id) => void>(1),
  storeScreenshot: request<(sessionId: Id, image: EncodedImage) => Result<StagedScreenshotFile>>(2),
  /** Keeps a picture of the store. */
  downloadScreenshot:
    request<
      (
        sessionId: Id,
        screenshot: ASCAppScreenshot,
        maxDimension?: number,
      ) => Result<StagedScreenshotFile>
    >(3),
  cloneScreenshot:
    request<(sessionId: Id, file: StagedScreenshotFile) => Result<StagedScreenshotFile>>(2),
  /** Stands for a screenshot of the store that the demo removes: looks the same, is another file. */
  demoRemovedScreenshot:
    request<(sessionId: Id, file: StagedScreenshotFile) => Result<StagedScreenshotFile>>(2),
  /** Whether the file is still there as it was staged. */
  verifyScreenshotFile: request<(file: StagedScreenshotFile) => boolean>(1),
  /** A PNG, no edge longer than `maxDimension`. */
  screenshotPreview:
    request<(file: StagedScreenshotFile, maxDimension: number) => Uint8Array | null>(2),
  discardScreenshotFile: request<(file: StagedScreenshotFile) => void>(1),
};

/**
 * App Store Connect. `demo` and `expectedDemo` are the mode in which the work was planned: the host
 * refuses it under another.
 */
export const appStoreConnectServices = {
  ...experiments,
  ...uploadLog,
  ...account,
  ...apps,
  ...screenshots,
  ...productPages,
  ...stagedFiles,
};
