import type { GooglePlayAccountStatus } from "#domain/googlePlay/GooglePlayAccountStatus.ts";
import type { GPImageType } from "#domain/googlePlay/GPImageType.ts";
import type { GPScreenshotCounts } from "#domain/googlePlay/GPScreenshotCounts.ts";
import type { StagedScreenshotFile } from "#domain/store/StagedScreenshotFile.ts";
import type { StoreResult } from "#domain/store/StoreResult.ts";
import type { EncodedImage } from "../EncodedImage.ts";
import { request } from "./declare.ts";

/**
 * Google Play. `demo` is the mode in which the work was planned: the host refuses it under another.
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
  /** The new edit's id. */
  insertEdit: request<(packageName: string, demo: boolean) => StoreResult<string>>(2),
  /** Whether the changes went to review; otherwise they wait in the store as a draft. */
  commitEdit:
    request<
      (
        packageName: string,
        editId: string,
        sendForReview: boolean,
        demo: boolean,
      ) => StoreResult<boolean>
    >(4),
  /**
   * Cuts short what is being transferred. Fails with the store's 400 or 404 only for an edit that had
   * ended before.
   */
  deleteEdit: request<(packageName: string, editId: string, demo: boolean) => StoreResult<void>>(3),
  /** Those of the languages in which the app has no store listing: pictures for them get lost. */
  unlistedLanguages:
    request<
      (
        packageName: string,
        editId: string,
        languages: readonly string[],
        demo: boolean,
      ) => StoreResult<readonly string[]>
    >(4),
  countImages:
    request<
      (
        packageName: string,
        editId: string,
        language: string,
        imageType: GPImageType,
        demo: boolean,
      ) => StoreResult<number>
    >(5),
  deleteAllImages:
    request<
      (
        packageName: string,
        editId: string,
        language: string,
        imageType: GPImageType,
        demo: boolean,
      ) => StoreResult<void>
    >(5),
  uploadImage:
    request<
      (
        packageName: string,
        editId: string,
        language: string,
        imageType: GPImageType,
        fileName: string,
        image: StagedScreenshotFile | EncodedImage,
        demo: boolean,
      ) => StoreResult<void>
    >(7),
};
