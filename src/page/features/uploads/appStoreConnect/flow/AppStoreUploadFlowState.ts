import type { ASCAppStoreVersion } from "#domain/appStoreConnect/records/ASCAppStoreVersion.ts";
import type { ASCAppWithVersions } from "#domain/appStoreConnect/records/ASCAppWithVersions.ts";
import type { ASCCustomProductPage } from "#domain/appStoreConnect/records/ASCCustomProductPage.ts";
import { ASCExperimentDestination } from "#domain/appStoreConnect/experiments/ASCExperimentDestination.ts";
import type { ASCUploadTarget } from "#domain/appStoreConnect/ASCUploadTarget.ts";
import type { ASCMetadataEdits } from "#domain/appStoreConnect/metadata/ASCMetadataEdits.ts";
import type { ASCMetadataSaved } from "#domain/appStoreConnect/metadata/saveMetadata.ts";
import type { ASCScreenshotSyncPlan } from "#domain/appStoreConnect/screenshotSync/ASCScreenshotSyncPlan.ts";
import type { ASCScreenshotSyncResult } from "#domain/appStoreConnect/screenshotSync/ASCScreenshotSyncResult.ts";
import type { ASCCustomProductPageDestination } from "#domain/appStoreConnect/uploadPlan/ASCCustomProductPageDestination.ts";
import type { ASCDestinationPlan } from "#domain/appStoreConnect/uploadPlan/ASCDestinationPlan.ts";
import type { ASCRemoteCounts } from "#domain/appStoreConnect/uploadPlan/ASCRemoteCounts.ts";
import { StringMap } from "#domain/core/StringMap.ts";
import type { Wording } from "#domain/core/Wording.ts";
import type { UploadIssue } from "#domain/store/UploadIssue.ts";
import type { UploadProgress } from "#domain/store/UploadProgress.ts";

export type AppStoreUploadStep =
  | "pickingApp"
  | "pickingVersion"
  | "editingMetadata"
  | "configuringPlan"
  | "reviewingChanges"
  | "done";

/** What of an app's presence in the store receives the screenshots. */
export type AppStoreSurface = "version" | "customPage" | "experiment";

export interface AppStoreUploadFlowState {
  readonly step: AppStoreUploadStep;
  /** An action runs; no other can begin. */
  readonly busy: boolean;
  /** The user has cancelled the running action. */
  readonly isCancelling: boolean;
  /** Why the last action failed. */
  readonly error: Wording | undefined;
  /** How far the running action has come, where it tells. */
  readonly progress: UploadProgress | undefined;

  /** All apps of the account. */
  readonly apps: readonly ASCAppWithVersions[];
  /** Empty until one is chosen. */
  readonly appId: string;

  readonly surface: AppStoreSurface;
  /** The versions of the chosen app: those that can be changed first, then the newest. */
  readonly versions: readonly ASCAppStoreVersion[];
  readonly selectedVersions: ReadonlySet<string>;
  readonly pages: readonly ASCCustomProductPage[];
  /** Every version of every custom product page. */
  readonly pageDestinations: readonly ASCCustomProductPageDestination[];
  /** The version of a page, not the page. */
  readonly selectedPageId: string | undefined;
  readonly experiment: ASCExperimentDestination;

  /** The listing texts, while they are edited. */
  readonly metadata: ASCMetadataEdits | undefined;
  /** What the last save wrote of them. */
  readonly metadataSummary: ASCMetadataSaved | undefined;

  readonly destinations: readonly ASCDestinationPlan[];
  /** Texts that don't fit their boxes. */
  readonly overflow: readonly UploadIssue[];
  readonly remoteCounts: ASCRemoteCounts;
  readonly countsLoading: boolean;
  /**
   * Why a language couldn't be created, by `localeErrorKey`; empty while it is being created or when
   * that went well.
   */
  readonly localeErrors: StringMap<Wording>;

  /** What the review shows. */
  readonly plan: ASCScreenshotSyncPlan | undefined;
  /** The sets of the plan that will be applied. */
  readonly selectedSets: ReadonlySet<string>;
  /** What was prepared for upload, with pictures for the asset library. */
  readonly preparedTargets: readonly ASCUploadTarget[];
  /** The content of the document that was prepared. */
  readonly preparedRevision: string | undefined;
  /** What became of the last apply. */
  readonly result: ASCScreenshotSyncResult | undefined;
  /** The places of the asset library that the last apply filled. */
  readonly creativeAssetCount: number;
}

export const AppStoreUploadFlowState = { initial, localeErrorKey };

function initial(projectName: string): AppStoreUploadFlowState {
  return {
    step: "pickingApp",
    busy: false,
    isCancelling: false,
    error: undefined,
    progress: undefined,
    apps: [],
    appId: "",
    surface: "version",
    versions: [],
    selectedVersions: new Set(),
    pages: [],
    pageDestinations: [],
    selectedPageId: undefined,
    experiment: ASCExperimentDestination.make(projectName),
    metadata: undefined,
    metadataSummary: undefined,
    destinations: [],
    overflow: [],
    remoteCounts: {},
    countsLoading: false,
    localeErrors: StringMap.empty(),
    plan: undefined,
    selectedSets: new Set(),
    preparedTargets: [],
    preparedRevision: undefined,
    result: undefined,
    creativeAssetCount: 0,
  };
}

function localeErrorKey(destinationId: string, projectCode: string): string {
  return `${destinationId}|${projectCode}`;
}
