import type { Wording } from "../core/Wording.ts";

/** How far a store upload has come. Both step counts are 0 while it can't count yet. */
export interface UploadProgress {
  readonly totalSteps: number;
  readonly completedSteps: number;
  readonly currentLabel: Wording;
  readonly detail?: string;
  readonly completedScreenshots?: number;
  readonly totalScreenshots?: number;
  /** The screenshot set that is being written. */
  readonly context?: {
    readonly destinationName: string;
    readonly rowLabel: string;
    readonly localeLabel: string;
    readonly displayType: string;
  };
}
