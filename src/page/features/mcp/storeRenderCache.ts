import {
  createStoreRenderCache,
  type StoreRenderCache,
} from "#page/lib/stores/createStoreRenderCache.ts";

/** Each project's cache stays for as long as the window lives. */
const caches = new Map<string, StoreRenderCache>();

/**
 * Hands the body what agents had drawn of a project for the stores: a preview's pictures serve its
 * upload too. They stay on disk until the body has ended.
 */
export async function withStoreRenderCache<Result>(
  projectId: string,
  body: (cache: StoreRenderCache) => Promise<Result>,
): Promise<Result> {
  const cache = caches.get(projectId) ?? createStoreRenderCache();
  caches.set(projectId, cache);
  const release = cache.beginUse();
  try {
    return await body(cache);
  } finally {
    await release();
  }
}

/** Forgets the project's pictures: they are in the store. */
export async function clearStoreRenderCache(projectId: string): Promise<void> {
  await caches.get(projectId)?.clear();
}
