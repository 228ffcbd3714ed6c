import type { GPImageType } from "#domain/googlePlay/GPImageType.ts";
import type { StagedScreenshotFile } from "#domain/store/StagedScreenshotFile.ts";
import { GOOGLE_PLAY } from "#domain/store/StoreCallError.ts";
import { StoreResult } from "#domain/store/StoreResult.ts";
import type { EncodedImage } from "#shared/EncodedImage.ts";

/** The calls of one upload. A failure of the store is thrown as a `StoreCallError`. */
export interface GooglePlayPublisher {
  /** The new edit's id. */
  insertEdit(packageName: string): Promise<string>;
  /** Whether the changes went to review; otherwise they wait in the store as a draft. */
  commitEdit(packageName: string, editId: string, sendForReview: boolean): Promise<boolean>;
  /** Cuts short what is being sent. A 400 or 404 tells that the edit had ended before. */
  deleteEdit(packageName: string, editId: string): Promise<void>;
  /** Those of the languages in which the app has no store listing. */
  unlistedLanguages(
    packageName: string,
    editId: string,
    languages: readonly string[],
  ): Promise<readonly string[]>;
  countImages(
    packageName: string,
    editId: string,
    language: string,
    imageType: GPImageType,
  ): Promise<number>;
  deleteAllImages(
    packageName: string,
    editId: string,
    language: string,
    imageType: GPImageType,
  ): Promise<void>;
  uploadImage(
    packageName: string,
    editId: string,
    language: string,
    imageType: GPImageType,
    fileName: string,
    image: StagedScreenshotFile | EncodedImage,
  ): Promise<void>;
}

/** The value of a call to Google Play; its failure is thrown as a `StoreCallError`. */
export async function fromGooglePlay<T>(answer: Promise<StoreResult<T>>): Promise<T> {
  return StoreResult.unwrap(await answer, GOOGLE_PLAY);
}

/** Writes through the host, which refuses when its mode is no longer this one. */
export function googlePlayPublisher(demo: boolean): GooglePlayPublisher {
  const store = host.googlePlay;
  return {
    insertEdit: (app) => fromGooglePlay(store.insertEdit(app, demo)),
    commitEdit: (app, editId, sendForReview) =>
      fromGooglePlay(store.commitEdit(app, editId, sendForReview, demo)),
    deleteEdit: (app, editId) => fromGooglePlay(store.deleteEdit(app, editId, demo)),
    unlistedLanguages: (app, editId, languages) =>
      fromGooglePlay(store.unlistedLanguages(app, editId, languages, demo)),
    countImages: (app, editId, language, imageType) =>
      fromGooglePlay(store.countImages(app, editId, language, imageType, demo)),
    deleteAllImages: (app, editId, language, imageType) =>
      fromGooglePlay(store.deleteAllImages(app, editId, language, imageType, demo)),
    uploadImage: (app, editId, language, imageType, fileName, image) =>
      fromGooglePlay(store.uploadImage(app, editId, language, imageType, fileName, image, demo)),
  };
}
