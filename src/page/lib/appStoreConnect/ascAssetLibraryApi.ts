/*
 * Gives the asset library code its access to the store through one host call, `creativeAsset`,
 * which takes a method's name and arguments as data. `operation` builds a method from its name and
 * binds it to the mode; the chunks of a file go through `uploadChunk` instead, which can stop a
 * transfer.
 */
import type { ASCAssetLibraryApi } from "#domain/appStoreConnect/creativeAssets/ASCAssetLibraryApi.ts";
import type { CreativeAssetOperations } from "#shared/services/creativeAssets.ts";
import { unwrapped } from "./unwrapped.ts";
import { uploadChunk } from "./uploadChunk.ts";

/** The app's asset library, in the mode for which the caller works. */
export function ascAssetLibraryApi(demo: boolean): ASCAssetLibraryApi {
  const operation =
    <Method extends keyof CreativeAssetOperations>(method: Method) =>
    async (...args: Parameters<CreativeAssetOperations[Method]>) => {
      // Inside the generic function TypeScript can't tie the name to its arguments, hence the
      // casts; callers are still checked through `Method`.
      const request = { method, args } as Parameters<typeof host.appStoreConnect.creativeAsset>[0];
      const value = await unwrapped(host.appStoreConnect.creativeAsset(request, demo));
      return value as ReturnType<CreativeAssetOperations[Method]>;
    };
  return {
    assetLibraryId: operation("assetLibraryId"),
    placementGroups: operation("placementGroups"),
    libraryImages: operation("libraryImages"),
    reserveLibraryImage: operation("reserveLibraryImage"),
    uploadChunk: uploadChunk(demo),
    commitLibraryImage: operation("commitLibraryImage"),
    libraryImage: operation("libraryImage"),
    deleteLibraryImage: operation("deleteLibraryImage"),
    placements: operation("placements"),
    createPlacement: operation("createPlacement"),
    deletePlacement: operation("deletePlacement"),
  };
}
