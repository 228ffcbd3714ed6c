/*
 * Plays the asset library with two maps that live as long as the object made here. A reserved
 * picture waits until it is committed, and placements are kept in a list for each parent. Stored
 * records and lists are replaced, not changed in place, so what a caller got earlier stays as it
 * was.
 */
import { randomUUID } from "node:crypto";
import type { ASCLibraryImage } from "#domain/appStoreConnect/records/ASCLibraryImage.ts";
import type { ASCLibraryPlacement } from "#domain/appStoreConnect/records/ASCLibraryPlacement.ts";
import type { ASCScreenshotSetParent } from "#domain/appStoreConnect/ASCScreenshotSetParent.ts";
import type { createASCAssetLibraryApi } from "./createASCAssetLibraryApi.ts";

const DONE = "PREPARE_FOR_SUBMISSION";

/** An asset library in memory, which takes no bytes. */
export function createASCAssetLibraryDemoApi(): ReturnType<typeof createASCAssetLibraryApi> {
  const images = new Map<string, { image: ASCLibraryImage; readonly referenceName: string }>();
  const placements = new Map<string, readonly ASCLibraryPlacement[]>();
  // The kind is part of the key, so parents of two kinds that share an id have separate lists.
  const keyOf = ({ kind, id }: ASCScreenshotSetParent): string => `${kind}|${id}`;

  return {
    assetLibraryId: async (appId) => `demo-library-${appId}`,
    placementGroups: async () => ({}),

    reserveLibraryImage: async (_libraryId, fileName, _fileSize, referenceName) => {
      const attributes = { fileName, state: "AWAITING_UPLOAD", uploadOperations: [] };
      const image = { id: randomUUID(), attributes };
      images.set(image.id, { image, referenceName });
      return image;
    },
    libraryImages: async (_libraryId, referenceName) =>
      [...images.values()]
        .filter((entry) => entry.referenceName === referenceName)
        .map(({ image }) => image),
    commitLibraryImage: async (id) => {
      const entry = images.get(id);
      // Only the state changes; the file name stays. An id that is not in the map is passed over
      // in silence.
      if (entry) entry.image = { id, attributes: { ...entry.image.attributes, state: DONE } };
    },
    // An unknown id counts as a finished picture without a file name, so waiting for one ends at
    // once.
    libraryImage: async (id) => images.get(id)?.image ?? { id, attributes: { state: DONE } },
    deleteLibraryImage: async (id) => {
      images.delete(id);
    },

    placements: async (parent) => [...(placements.get(keyOf(parent)) ?? [])],
    createPlacement: async (imageId, placementType, _group, parent) => {
      // The file name is copied now, so the placement keeps it even after the picture is deleted.
      const imageFileName = images.get(imageId)?.image.attributes.fileName;
      const placement = { id: randomUUID(), placementType, imageId, imageFileName };
      const key = keyOf(parent);
      placements.set(key, [...(placements.get(key) ?? []), placement]);
      return placement.id;
    },
    deletePlacement: async (id) => {
      // The id comes without its parent, so all lists are searched. Setting a key that is already
      // there does not make the loop visit it again.
      for (const [key, list] of placements) {
        placements.set(
          key,
          list.filter((placement) => placement.id !== id),
        );
      }
    },
  };
}
