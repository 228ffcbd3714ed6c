import type { ASCLibraryImage } from "#domain/appStoreConnect/records/ASCLibraryImage.ts";
import type {
  ASCLibraryPlacement,
  ASCPlacementType,
} from "#domain/appStoreConnect/records/ASCLibraryPlacement.ts";
import type { ASCScreenshotSetParent } from "#domain/appStoreConnect/ASCScreenshotSetParent.ts";

/** The app's asset library, as `host.appStoreConnect.creativeAsset` reaches it. */
export interface CreativeAssetOperations {
  /** The library's id. */
  assetLibraryId(appId: string): string;
  /** The group that the store expects for placements of a type, where it names one. */
  placementGroups(): PlacementGroups;
  /** The new image tells where its bytes go. */
  reserveLibraryImage(
    libraryId: string,
    fileName: string,
    fileSize: number,
    referenceName: string,
  ): ASCLibraryImage;
  libraryImages(libraryId: string, referenceName: string): readonly ASCLibraryImage[];
  /** Says that all bytes are sent. */
  commitLibraryImage(imageId: string): void;
  libraryImage(imageId: string): ASCLibraryImage;
  placements(parent: ASCScreenshotSetParent): readonly ASCLibraryPlacement[];
  /** The new placement's id. */
  createPlacement(
    imageId: string,
    type: ASCPlacementType,
    group: string,
    parent: ASCScreenshotSetParent,
  ): string;
  deletePlacement(placementId: string): void;
  deleteLibraryImage(imageId: string): void;
}

export type PlacementGroups = Readonly<Partial<Record<ASCPlacementType, string>>>;

export type CreativeAssetRequest = {
  [Method in keyof CreativeAssetOperations]: {
    readonly method: Method;
    readonly args: Parameters<CreativeAssetOperations[Method]>;
  };
}[keyof CreativeAssetOperations];
