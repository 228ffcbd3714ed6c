import { deleteOrGone } from "#domain/store/deleteOrGone.ts";
import type { ASCLibraryPlacement } from "../records/ASCLibraryPlacement.ts";
import type { ASCAssetLibraryApi } from "./ASCAssetLibraryApi.ts";
import type { AssetSlot } from "./AssetSlot.ts";

/**
 * Shows the picture in the slot instead of what is there. The old placements must go first; where
 * the store then refuses the new one, they are put back.
 */
export async function replacePlacements(
  api: ASCAssetLibraryApi,
  { parent, placementType }: AssetSlot,
  current: readonly ASCLibraryPlacement[],
  imageId: string,
  group: string,
): Promise<void> {
  const place = (id: string) => api.createPlacement(id, placementType, group, parent);
  const removed: ASCLibraryPlacement[] = [];
  try {
    for (const placement of current) {
      await deleteOrGone(api.deletePlacement(placement.id));
      removed.push(placement);
    }
    await place(imageId);
  } catch (error) {
    const placements = await api.placements(parent).catch(() => undefined);
    // Without knowing what is there, nothing is added to it.
    if (!placements) throw error;
    const shown = new Set(
      placements.filter((each) => each.placementType === placementType).map((each) => each.imageId),
    );
    // The new one is there, and only the answer got lost.
    if (removed.length === current.length && shown.has(imageId)) return;
    for (const { imageId: old } of removed) {
      // The first failure is the one to tell.
      if (old !== undefined && !shown.has(old)) await place(old).catch(() => {});
    }
    throw error;
  }
}
