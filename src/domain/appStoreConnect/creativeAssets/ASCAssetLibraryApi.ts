import type { StagedScreenshotFile } from "#domain/store/StagedScreenshotFile.ts";
import type { ASCLibraryImage } from "../records/ASCLibraryImage.ts";
import type { ASCLibraryPlacement, ASCPlacementType } from "../records/ASCLibraryPlacement.ts";
import type { ASCScreenshotSetParent } from "../ASCScreenshotSetParent.ts";
import type { ASCUploadOperation } from "../records/ASCUploadOperation.ts";

/** What creative assets ask of the store; each call fails with a `StoreCallError`. */
export interface ASCAssetLibraryApi {
  /** The library's id. */
  assetLibraryId(appId: string): Promise<string>;
  /** The group that placements of a type go to, where the store names one. */
  placementGroups(): Promise<Readonly<Partial<Record<ASCPlacementType, string>>>>;
  libraryImages(libraryId: string, referenceName: string): Promise<readonly ASCLibraryImage[]>;
  /** The new image tells where its bytes go. */
  reserveLibraryImage(
    libraryId: string,
    fileName: string,
    fileSize: number,
    referenceName: string,
  ): Promise<ASCLibraryImage>;
  uploadChunk(
    operation: ASCUploadOperation,
    file: StagedScreenshotFile,
    signal?: AbortSignal,
  ): Promise<void>;
  commitLibraryImage(imageId: string): Promise<void>;
  libraryImage(imageId: string): Promise<ASCLibraryImage>;
  deleteLibraryImage(imageId: string): Promise<void>;
  placements(parent: ASCScreenshotSetParent): Promise<readonly ASCLibraryPlacement[]>;
  createPlacement(
    imageId: string,
    type: ASCPlacementType,
    group: string,
    parent: ASCScreenshotSetParent,
  ): Promise<unknown>;
  deletePlacement(placementId: string): Promise<void>;
}
