/*
 * Connects the uploader of creative assets with the page: it supplies the asset library of the
 * chosen mode and a function that draws the picture of a target in one language.
 */
import type { ASCUploadTarget } from "#domain/appStoreConnect/ASCUploadTarget.ts";
import { ASCCreativeAssetUploader } from "#domain/appStoreConnect/creativeAssets/ASCCreativeAssetUploader.ts";
import { WordedError } from "#domain/core/WordedError.ts";
import { wording } from "#domain/core/Wording.ts";
import { ProjectData } from "#domain/document/ProjectData.ts";
import type { UploadProgress } from "#domain/store/UploadProgress.ts";
import type { StoreRenderCache } from "../stores/createStoreRenderCache.ts";
import type { ScreenshotLoader } from "../stores/drawScreenshot.ts";
import { ascAssetLibraryApi } from "./ascAssetLibraryApi.ts";

interface CreativeUpload {
  readonly appId: string;
  readonly targets: readonly ASCUploadTarget[];
  readonly data: ProjectData;
  readonly loader: ScreenshotLoader;
  readonly cache: StoreRenderCache;
  readonly demo: boolean;
  readonly signal?: AbortSignal;
  readonly progress?: (progress: UploadProgress) => void;
}

/** Uploads header and search pictures: of each row its first screenshot. */
export function uploadCreativeAssets(
  upload: CreativeUpload,
): ReturnType<typeof ASCCreativeAssetUploader.upload> {
  // What is taken out here stays on the page's side; the app's id, the targets, the signal and the
  // progress go to the uploader as they are.
  const { data, loader: resourceLoader, cache, demo, ...settings } = upload;
  return ASCCreativeAssetUploader.upload({
    ...settings,
    api: ascAssetLibraryApi(demo),
    render: async ({ rowId, rowLabel }, { localeCode, label }) => {
      const row = ProjectData.row(data, rowId);
      // A row that is gone and one without templates fail alike, since index 0 below needs a first
      // template.
      if (!row || row.templates.length === 0) {
        throw new WordedError(wording("Could not render %@ · %@.", rowLabel, label));
      }
      // The cache's file is handed on without a copy, unlike the files of a sync plan.
      return cache.entry({ data, row, localeCode, localeLabel: label, index: 0, resourceLoader });
    },
  });
}
