import type { Wording } from "#domain/core/Wording.ts";
import type { GPRowPlan } from "#domain/googlePlay/GPRowPlans.ts";
import type { GPScreenshotCounts } from "#domain/googlePlay/GPScreenshotCounts.ts";
import type { GPUploadCounts } from "#domain/googlePlay/GPUploadCounts.ts";
import type { UploadProgress } from "#domain/store/UploadProgress.ts";

export type GooglePlayStep = "enteringPackage" | "configuringPlan" | "uploading" | "done";

/** Whether the service account may publish the package. */
export type PackageVerification =
  | { readonly kind: "unverified" | "verifying" }
  | { readonly kind: "verified"; readonly packageName: string }
  | { readonly kind: "failed"; readonly reason: Wording };

export interface GPUploadSummary {
  readonly counts: GPUploadCounts;
  readonly packageName: string;
  readonly sentForReview: boolean;
}

export interface GooglePlayFlowState {
  readonly step: GooglePlayStep;
  /** The name as typed. */
  readonly packageName: string;
  readonly verification: PackageVerification;
  readonly sendForReview: boolean;
  readonly rowPlans: readonly GPRowPlan[];
  /** A package is being checked, or an upload runs. */
  readonly isBusy: boolean;
  /** The user has cancelled the upload that runs. */
  readonly isCancelling: boolean;
  /** What the listing holds, as far as it is known. */
  readonly remoteCounts: GPScreenshotCounts;
  readonly errorMessage: Wording | undefined;
  /** The details as paragraphs. */
  readonly errorDetails: readonly Wording[] | undefined;
  readonly progress: UploadProgress | undefined;
  /** What the upload that has ended did. */
  readonly summary: GPUploadSummary | undefined;
}

export const INITIAL_STATE: GooglePlayFlowState = {
  step: "enteringPackage",
  packageName: "",
  verification: { kind: "unverified" },
  sendForReview: false,
  rowPlans: [],
  isBusy: false,
  isCancelling: false,
  remoteCounts: {},
  errorMessage: undefined,
  errorDetails: undefined,
  progress: undefined,
  summary: undefined,
};
