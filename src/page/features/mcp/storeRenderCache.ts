import {
  createStoreRenderCache,
  type StoreRenderCache,
} from "#page/lib/stores/createStoreRenderCache.ts";

/** By project id, for as long as the window lives. */
const caches = new Map<string, StoreRenderCache>();

/** What agents had drawn of a project for the stores: a preview's pictures serve its upload too. */
export function storeRenderCache(projectId: string): StoreRenderCache {
  let cache = caches.get(projectId);
  if (!cache) {
    cache = createStoreRenderCache();
    caches.set(projectId, cache);
  }
  return cache;
}
