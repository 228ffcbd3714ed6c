import { wording } from "#domain/core/Wording.ts";
import type { UploadProgress } from "#domain/store/UploadProgress.ts";

/** How far a plan has come. */
export interface ASCSyncBuildProgress {
  readonly stage: "rendering" | "comparing";
  readonly completedRenders: number;
  readonly totalRenders: number;
  /** The row and the language at work; empty before the first. */
  readonly label: string;
}

export const ASCSyncBuildProgress = { uploadProgress };

/** Reading the store can't be counted in steps. */
function uploadProgress(progress: ASCSyncBuildProgress): UploadProgress {
  const { stage, completedRenders, totalRenders, label } = progress;
  if (stage === "rendering") {
    return {
      totalSteps: totalRenders,
      completedSteps: completedRenders,
      currentLabel: wording("Rendering %@", label),
    };
  }
  const uncounted = { totalSteps: 0, completedSteps: 0 };
  return label === ""
    ? { ...uncounted, currentLabel: wording("Preparing screenshot sync…") }
    : {
        ...uncounted,
        currentLabel: wording("Checking existing screenshots in App Store Connect…"),
        detail: label,
      };
}
