import { Wording, wording } from "#domain/core/Wording.ts";
import type { UploadProgress } from "#domain/store/UploadProgress.ts";
import { ASCDisplayType } from "../ASCDisplayType.ts";
import { ASCScreenshotSetDiff } from "./ASCScreenshotSetDiff.ts";
import { ASCScreenshotSyncError } from "./ASCScreenshotSyncError.ts";

interface RunSettings {
  readonly sets: readonly ASCScreenshotSetDiff[];
  readonly isDemoMode: () => boolean;
  readonly signal?: AbortSignal;
  readonly progress?: (progress: UploadProgress) => void;
  /** Called once, before the first change of the store. */
  readonly onMutation: () => void;
}

/** What was done to a set. */
export interface SetChanges {
  readonly uploadedIds: readonly string[];
  readonly removed: number;
}

const NOTHING: SetChanges = { uploadedIds: [], removed: 0 };

export type ApplyRun = ReturnType<typeof createApplyRun>;

/** How far an apply has come, whether it must stop, and whether it has changed the store. */
export function createApplyRun(settings: RunSettings) {
  const { sets, isDemoMode, signal, progress = () => {}, onMutation } = settings;
  const isDemo = isDemoMode();
  const totalSteps = ASCScreenshotSetDiff.applyStepCount(sets);
  const totalScreenshots = sets.reduce(
    (sum, set) => sum + ASCScreenshotSetDiff.uploadCount(set),
    0,
  );
  let completedSteps = 0;
  let completedScreenshots = 0;
  let currentLabel = Wording.name("");
  let active: UploadProgress["context"];
  let writeCount = 0;
  /** How many of the writes left nothing behind. */
  let undoneCount = 0;
  let changes = NOTHING;

  function report(label = currentLabel): void {
    currentLabel = label;
    progress({
      totalSteps,
      completedSteps,
      currentLabel,
      completedScreenshots,
      totalScreenshots,
      context: active,
    });
  }

  return {
    signal,
    totalScreenshots,
    report,
    /** The set that the following reports are about. */
    enter(set: ASCScreenshotSetDiff | undefined): void {
      changes = NOTHING;
      active = set && {
        destinationName: Wording.english(set.versionLabel),
        rowLabel: set.rowLabel,
        localeLabel: set.localeLabel,
        displayType: ASCDisplayType.label(set.displayType),
      };
    },
    finishStep(): void {
      completedSteps += 1;
      report();
    },
    finishRemoval(): void {
      changes = { ...changes, removed: changes.removed + 1 };
      completedSteps += 1;
      report();
    },
    finishUpload(id: string): void {
      changes = { ...changes, uploadedIds: [...changes.uploadedIds, id] };
      completedScreenshots += 1;
      completedSteps += 1;
      report();
    },
    /** Throws when the user or a change of mode stops the apply. */
    check(): void {
      signal?.throwIfAborted();
      if (isDemoMode() !== isDemo) {
        throw ASCScreenshotSyncError.invalidPlan(
          wording("Demo mode changed during sync. Refresh before syncing."),
        );
      }
    },
    /** Comes before every write: also one that fails may have changed the store. */
    willWrite(): void {
      writeCount += 1;
      if (writeCount === 1 && !isDemo) onMutation();
    },
    /** What remains of a set's changes without the uploads that are deleted again. */
    without(set: SetChanges, deletedIds: readonly string[]): SetChanges {
      const uploadedIds = set.uploadedIds.filter((id) => !deletedIds.includes(id));
      undoneCount += set.uploadedIds.length - uploadedIds.length;
      return { ...set, uploadedIds };
    },
    didMutate: () => !isDemo && writeCount > undoneCount,
    /** What was done to the set at work. */
    changes: () => changes,
  };
}
