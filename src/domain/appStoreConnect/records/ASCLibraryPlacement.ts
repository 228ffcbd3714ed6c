export const ASC_PLACEMENT_TYPES = [
  "PRODUCT_PAGE_HEADER_ASSET",
  "APP_STORE_SEARCH_RESULTS_ASSET",
] as const;

/** Where on the App Store an image of the asset library is shown. */
export type ASCPlacementType = (typeof ASC_PLACEMENT_TYPES)[number];

/** Shows an image of the asset library on a version, product page or treatment in one language. */
export interface ASCLibraryPlacement {
  readonly id: string;
  readonly placementType?: string;
  readonly imageId?: string;
  readonly imageFileName?: string;
}
