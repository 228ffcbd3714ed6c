/*
 * Runs one of a fixed set of creative asset operations, picked by the name in a request from the
 * page. The request's arguments are unknown values, so each operation in the table checks its own
 * before it calls the API. A failed check throws, and the caller decides how that reaches the
 * page.
 */
import {
  ASC_PLACEMENT_TYPES,
  type ASCPlacementType,
} from "#domain/appStoreConnect/records/ASCLibraryPlacement.ts";
import { isJsonRecord } from "#domain/core/json.ts";
import type { CreativeAssetOperations } from "#shared/services/creativeAssets.ts";
import type { AppStoreConnectApi } from "../stores/appStoreConnect/createAppStoreConnectApi.ts";
import { parentOf, textOf } from "./storeArguments.ts";

type Operation = (api: AppStoreConnectApi, ...values: readonly unknown[]) => Promise<unknown>;

/**
 * The key type makes the table complete: an operation added to the shared interface doesn't
 * compile until it has an entry here.
 */
const OPERATIONS: Readonly<Record<keyof CreativeAssetOperations, Operation>> = {
  assetLibraryId: (api, appId) => api.assetLibraryId(textOf(appId, "app id")),
  placementGroups: (api) => api.placementGroups(),
  reserveLibraryImage: (api, libraryId, fileName, fileSize, referenceName) => {
    const size = sizeOf(fileSize);
    return api.reserveLibraryImage(
      textOf(libraryId, "library id"),
      textOf(fileName, "file name"),
      size,
      textOf(referenceName, "reference name"),
    );
  },
  libraryImages: (api, libraryId, referenceName) =>
    api.libraryImages(textOf(libraryId, "library id"), textOf(referenceName, "reference name")),
  commitLibraryImage: (api, id) => api.commitLibraryImage(textOf(id, "image id")),
  libraryImage: (api, id) => api.libraryImage(textOf(id, "image id")),
  placements: (api, parent) => api.placements(parentOf(parent)),
  createPlacement: (api, imageId, type, group, parent) => {
    const placementType = placementTypeOf(type);
    return api.createPlacement(
      textOf(imageId, "image id"),
      placementType,
      textOf(group, "placement group"),
      parentOf(parent),
    );
  },
  deletePlacement: (api, id) => api.deletePlacement(textOf(id, "placement id")),
  deleteLibraryImage: (api, id) => api.deleteLibraryImage(textOf(id, "image id")),
};

/** Runs the operation that the request names. */
export async function callCreativeAsset(
  api: AppStoreConnectApi,
  request: unknown,
): Promise<unknown> {
  // A request that isn't a record leaves the method undefined, and so ends in the same error as an
  // unknown name.
  const { method, args } = isJsonRecord(request) ? request : {};
  // Only the table's own keys count. Without this, an inherited name such as "toString" would be
  // found and called.
  if (typeof method !== "string" || !Object.hasOwn(OPERATIONS, method)) {
    throw new Error("Unknown creative asset operation");
  }
  const values = Array.isArray(args) ? (args as readonly unknown[]) : [];
  return await OPERATIONS[method as keyof CreativeAssetOperations](api, ...values);
}

/**
 * Refuses 0, -1, 1.5 and the string "12" alike; nothing is converted.
 */
function sizeOf(value: unknown): number {
  if (!Number.isSafeInteger(value) || Number(value) <= 0) throw new Error("Invalid image size");
  return Number(value);
}

function placementTypeOf(value: unknown): ASCPlacementType {
  const type = ASC_PLACEMENT_TYPES.find((known) => known === value);
  if (!type) throw new Error("Invalid placement type");
  return type;
}
