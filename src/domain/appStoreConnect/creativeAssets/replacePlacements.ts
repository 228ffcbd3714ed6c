import { deleteOrGone } from "#domain/store/deleteOrGone.ts";
import { StoreCallError } from "#domain/store/StoreCallError.ts";
import type { ASCLibraryPlacement } from "../records/ASCLibraryPlacement.ts";
import type { ASCAssetLibraryApi } from "./ASCAssetLibraryApi.ts";
import type { AssetSlot } from "./AssetSlot.ts";

/** Shows the picture in the slot instead of what is there, which goes once the new one shows. */
export async function replacePlacements(
  api: ASCAssetLibraryApi,
  { parent, placementType }: AssetSlot,
  current: readonly ASCLibraryPlacement[],
  imageId: string,
  group: string,
): Promise<void> {
  const show = (id: string) => api.createPlacement(id, placementType, group, parent);

  async function showNew(): Promise<void> {
    try {
      await show(imageId);
    } catch (error) {
      // It may be there, and only the answer got lost.
      const placements = await api.placements(parent).catch(() => []);
      const added = placements.filter(({ id }) => !current.some((old) => old.id === id));
      const isThere = added.some(
        (each) => each.placementType === placementType && each.imageId === imageId,
      );
      if (!isThere) throw error;
    }
  }

  const removed: ASCLibraryPlacement[] = [];
  async function removeOld(): Promise<void> {
    for (const placement of current) {
      await deleteOrGone(api.deletePlacement(placement.id));
      removed.push(placement);
    }
  }

  const isFull = await showNew().then(
    () => false,
    (error: unknown) => {
      if (current.length > 0 && isRefusedForState(error)) return true;
      throw error;
    },
  );
  if (!isFull) return await removeOld();
  // It takes one picture only: the old one makes room, and is put back where that was in vain.
  try {
    await removeOld();
    await showNew();
  } catch (error) {
    for (const { imageId: old } of removed) {
      // The first failure is the one to tell.
      if (old !== undefined) await show(old).catch(() => {});
    }
    throw error;
  }
}

function isRefusedForState(error: unknown): boolean {
  return error instanceof StoreCallError && error.httpStatus === 409;
}
