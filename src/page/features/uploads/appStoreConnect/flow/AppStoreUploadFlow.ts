import type { StoreApi } from "zustand/vanilla";
import type { ASCAppStoreVersion } from "#domain/appStoreConnect/records/ASCAppStoreVersion.ts";
import type { ASCDisplayType } from "#domain/appStoreConnect/ASCDisplayType.ts";
import type { ASCExperimentDestination } from "#domain/appStoreConnect/experiments/ASCExperimentDestination.ts";
import type { ASCPlatform } from "#domain/appStoreConnect/ASCPlatform.ts";
import type { ASCMetadataEdits } from "#domain/appStoreConnect/metadata/ASCMetadataEdits.ts";
import type { ASCSyncStrategy } from "#domain/appStoreConnect/screenshotSync/ASCScreenshotSetDiff.ts";
import type { ASCDestinationPlan } from "#domain/appStoreConnect/uploadPlan/ASCDestinationPlan.ts";
import type { ASCRowPlan } from "#domain/appStoreConnect/uploadPlan/ASCRowPlan.ts";
import type {
  ASCIssueFix,
  ASCUploadIssue,
} from "#domain/appStoreConnect/uploadPlan/ASCUploadIssue.ts";
import type { ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";
import type { AppStoreSurface, AppStoreUploadFlowState } from "./AppStoreUploadFlowState.ts";

/**
 * The way from an app to changed screenshots or texts, apart from the screens that show it.
 *
 * What returns a promise of nothing is an action. One runs at a time: another that is asked for
 * meanwhile is ignored. An action never rejects; its failure is the state's `error`.
 */
export interface AppStoreUploadFlow extends FlowChoices, FlowMetadata, FlowDestinations, FlowSync {
  readonly store: Pick<
    StoreApi<AppStoreUploadFlowState>,
    "getState" | "getInitialState" | "subscribe"
  >;
  /** Makes a disposed flow usable again, as it was left. */
  activate(): void;
  selectSurface(surface: AppStoreSurface): void;
  back(): void;
  /** Stops the running action. What it has written stays in the store. */
  cancel(): void;
  dispose(): void;
}

export interface FlowChoices {
  /** Lists the apps, and chooses the one that the project seems to belong to. */
  load(): Promise<void>;
  selectApp(appId: string): void;
  /** Goes on from the app to its versions. */
  versions(): Promise<void>;
  selectVersion(id: string, selected: boolean): void;
  createVersion(platform: ASCPlatform, versionString: string): Promise<void>;
  /** Reads the custom product pages again. */
  loadPages(): Promise<void>;
  /** Chooses the page by its version. */
  selectPage(versionId: string | undefined): void;
  /** Whether what is chosen of the app can receive an upload. */
  canAdvance(): boolean;

  /** The version whose page an experiment on the chosen platform is tested against. */
  experimentPage(): ASCAppStoreVersion | undefined;
  /** The platforms of the app. */
  platforms(): readonly ASCPlatform[];
  editExperiment(patch: Partial<ASCExperimentDestination>): void;
  /** None for a new experiment. Reads the treatments, also again. */
  selectExperiment(id: string | undefined): Promise<void>;
  selectExperimentPlatform(platform: ASCPlatform): Promise<void>;
  /** Sends it to Apple's review. */
  submitExperiment(): Promise<void>;
  startExperiment(): Promise<void>;
}

export interface FlowMetadata {
  /** Goes on from the versions to their texts. */
  metadata(): Promise<void>;
  editMetadata(edit: (edits: ASCMetadataEdits) => ASCMetadataEdits): void;
  /** Writes the changed texts and goes on. */
  saveMetadata(): Promise<void>;
}

export interface FlowDestinations {
  /** Goes on to the plan, made anew from the project and the store; the user's choices stay. */
  configure(): Promise<void>;
  /** What stands against the upload, and what the user should know before it. */
  issues(): readonly ASCUploadIssue[];
  /** How the languages of the destination would differ in the row's screenshots. */
  listingIssues(destination: ASCDestinationPlan, rowPlan: ASCRowPlan): readonly ASCUploadIssue[];
  /** Plans the rows as the project has them now; the user's choices stay. */
  followProject(): void;
  updateRow(destinationId: string, rowId: string, edit: (plan: ASCRowPlan) => ASCRowPlan): void;
  fixIssue(fix: ASCIssueFix): void;
  /** Adds a row for a header or search picture to the project; whether there is one now. */
  addCreativeRow(displayType: ASCDisplayType): Promise<boolean>;
  /** The rows for header and search pictures that the project keeps from App Store Connect. */
  excludedCreativeRows(): readonly ScreenshotRow[];
  includeInUpload(rowId: string): Promise<void>;
  /** Creates one language of the project in the store, or all that the destination lacks. */
  createLocales(destinationId: string, projectCode?: string): Promise<void>;
}

export interface FlowSync {
  /** Whether there is something in the store to compare with. */
  canReview(): boolean;
  /** Goes on to a review of what would change; "reconcile" unless told. */
  review(strategy?: ASCSyncStrategy): Promise<void>;
  /** Uploads without a review. */
  direct(strategy: ASCSyncStrategy): Promise<void>;
  selectSet(setId: string, selected: boolean): void;
  selectAllChanged(): void;
  deselectAll(): void;
  /** Uploads what was reviewed and selected. */
  apply(): Promise<void>;
}
