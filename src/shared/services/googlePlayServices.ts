import type { GooglePlayAccountStatus } from "#domain/googlePlay/GooglePlayAccountStatus.ts";
import type { GPEdit, GPImageSet } from "#domain/googlePlay/GPEdit.ts";
import type { GPScreenshotCounts } from "#domain/googlePlay/GPScreenshotCounts.ts";
import type { StagedScreenshotFile } from "#domain/store/StagedScreenshotFile.ts";
import type { StoreResult } from "#domain/store/StoreResult.ts";
import type { EncodedImage } from "../EncodedImage.ts";
import { request } from "./declare.ts";

/**
 * Google Play. `demo` is the mode in which the work was planned: the host refuses it under another,
 * as it does what is to happen in an edit of the other mode.
 * Changes gather in an edit and show in the store once it is committed. An app has one edit at a time:
 * whatever needs another one waits, until the page that opened it has committed or deleted it.
 */
export const googlePlayServices = {
  status: request<() => GooglePlayAccountStatus>(0),
  /** Asks for the service account's key file; null when the user cancelled. */
  importKey: request<() => StoreResult<GooglePlayAccountStatus> | null>(0),
  clearKey: request<() => GooglePlayAccountStatus>(0),
  setDemoMode: request<(on: boolean) => GooglePlayAccountStatus>(1),
  /** A sentence for the user. */
  testConnection: request<() => StoreResult<string>>(0),
  /** Fails for an app that the service account may not publish. */
  verifyPackage: request<(packageName: string) => StoreResult<void>>(1),
  screenshotCounts:
    request<(packageName: string, languages: readonly string[]) => StoreResult<GPScreenshotCounts>>(
      2,
    ),
  insertEdit: request<(packageName: string, demo: boolean) => StoreResult<GPEdit>>(2),
  /** Whether the changes went to review; otherwise they wait in the store as a draft. */
  commitEdit: request<(edit: GPEdit, sendForReview: boolean) => StoreResult<boolean>>(2),
  /**
   * Cuts short what is being transferred. Fails with the store's 400 or 404 only for an edit that had
   * ended before.
   */
  deleteEdit: request<(edit: GPEdit) => StoreResult<void>>(1),
  /** The languages in which the app has no store listing: pictures for them get lost. */
  unlistedLanguages:
    request<(edit: GPEdit, languages: readonly string[]) => StoreResult<readonly string[]>>(2),
  countImages: request<(edit: GPEdit, images: GPImageSet) => StoreResult<number>>(2),
  deleteAllImages: request<(edit: GPEdit, images: GPImageSet) => StoreResult<void>>(2),
  uploadImage:
    request<
      (
        edit: GPEdit,
        images: GPImageSet,
        fileName: string,
        image: StagedScreenshotFile | EncodedImage,
      ) => StoreResult<void>
    >(4),
};
