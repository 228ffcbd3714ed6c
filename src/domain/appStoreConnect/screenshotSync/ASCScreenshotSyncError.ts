/*
 * Gives each reason for refusing or stopping a sync its own kind and wording. Instances come from
 * the static factories alone, as the constructor is private, so a kind and its text can't drift
 * apart. The kind then decides two things: how the failure is reported to the shared upload code,
 * and whether the reviewed plan may be kept.
 */
import { WordedError } from "#domain/core/WordedError.ts";
import { type Wording, wording } from "#domain/core/Wording.ts";
import type { StoreUploadFailure } from "#domain/store/StoreUploadFailure.ts";

type Kind =
  | "planNotFound"
  | "planExpired"
  | "staleProject"
  | "staleRemote"
  | "noSetsSelected"
  | "applyInProgress"
  | "partiallyAppliedSet"
  | "invalidPlan"
  | "unreadableImages";

/**
 * Partial on purpose: a kind without an entry is reported as "stale_plan", so a new kind compiles
 * without one and takes that report.
 */
const FAILURE_KINDS: Partial<Record<Kind, StoreUploadFailure["kind"]>> = {
  noSetsSelected: "nothing_selected",
  unreadableImages: "unreadable_images",
};

/** Why a screenshot sync refuses or stops, in words for the user. */
export class ASCScreenshotSyncError extends WordedError {
  override readonly name = "ASCScreenshotSyncError";
  readonly kind: Kind;
  /** Screenshots that the store refused, and that are deleted again. */
  readonly deletedIds: readonly string[];

  private constructor(kind: Kind, reason: Wording, deletedIds: readonly string[] = []) {
    super(reason);
    this.kind = kind;
    this.deletedIds = deletedIds;
  }

  /**
   * Worked out from the kind at each read. For example, noSetsSelected gives "nothing_selected",
   * while planExpired has no entry and gives "stale_plan".
   */
  get uploadFailure(): StoreUploadFailure {
    return { kind: FAILURE_KINDS[this.kind] ?? "stale_plan" };
  }

  static planNotFound(): ASCScreenshotSyncError {
    return new ASCScreenshotSyncError(
      "planNotFound",
      wording("The reviewed screenshot plan is no longer available. Refresh it and try again."),
    );
  }

  static planExpired(): ASCScreenshotSyncError {
    return new ASCScreenshotSyncError(
      "planExpired",
      wording("The reviewed screenshot plan expired. Refresh it before syncing."),
    );
  }

  static staleProject(): ASCScreenshotSyncError {
    return new ASCScreenshotSyncError(
      "staleProject",
      wording(
        "The project changed after the preview was created. Refresh the review before syncing.",
      ),
    );
  }

  static staleRemote(set: Wording): ASCScreenshotSyncError {
    return new ASCScreenshotSyncError(
      "staleRemote",
      wording(
        "The App Store screenshots for %@ changed after review. Refresh before syncing.",
        set,
      ),
    );
  }

  static noSetsSelected(): ASCScreenshotSyncError {
    return new ASCScreenshotSyncError(
      "noSetsSelected",
      wording("Select at least one changed screenshot set."),
    );
  }

  static applyInProgress(): ASCScreenshotSyncError {
    return new ASCScreenshotSyncError(
      "applyInProgress",
      wording(
        "Another screenshot sync is already running. Wait for it to finish, or cancel it first.",
      ),
    );
  }

  static partiallyAppliedSet(set: Wording): ASCScreenshotSyncError {
    return new ASCScreenshotSyncError(
      "partiallyAppliedSet",
      wording(
        "%@ was partially uploaded before the last sync stopped. Refresh the review to re-diff this set — the sets that finished will not be uploaded again.",
        set,
      ),
    );
  }

  static invalidPlan(reason: Wording): ASCScreenshotSyncError {
    return new ASCScreenshotSyncError("invalidPlan", reason);
  }

  /**
   * Has the same kind as invalidPlan, so both are reported alike and both end the plan. Only the
   * ids tell them apart, and those are empty for the other factories.
   */
  static refused(reason: Wording, deletedIds: readonly string[]): ASCScreenshotSyncError {
    return new ASCScreenshotSyncError("invalidPlan", reason, deletedIds);
  }

  /**
   * Only the number of names reaches the message, not the names themselves. One file gets the
   * singular sentence without a number; two give "uses 2 image files".
   */
  static unreadableImages(
    rowLabel: string,
    localeLabel: string,
    fileNames: readonly string[],
  ): ASCScreenshotSyncError {
    return new ASCScreenshotSyncError(
      "unreadableImages",
      fileNames.length === 1
        ? wording(
            "%@ · %@ uses 1 image file that could not be read, so the screenshots would upload with missing content. Re-add the affected image, then try again.",
            rowLabel,
            localeLabel,
          )
        : wording(
            "%@ · %@ uses %lld image files that could not be read, so the screenshots would upload with missing content. Re-add the affected images, then try again.",
            rowLabel,
            localeLabel,
            fileNames.length,
          ),
    );
  }

  /** After any other failure the reviewed plan can still be resumed. */
  static invalidatesPlan(error: unknown): boolean {
    // Errors of other classes, such as a lost connection, give false and so keep the plan. The
    // class is named here rather than reached through "this", so the method can be passed on as a
    // bare callback, for example to map.
    return error instanceof ASCScreenshotSyncError && error.kind !== "applyInProgress";
  }
}
