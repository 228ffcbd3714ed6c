import type { ASCUploadTarget } from "#domain/appStoreConnect/ASCUploadTarget.ts";
import { mapFew } from "#domain/core/mapFew.ts";
import { ProjectData } from "#domain/document/ProjectData.ts";
import { FILES_AT_ONCE } from "#render/screenshotFiles/fileWorkers.ts";
import type { StoreRenderCache } from "../stores/createStoreRenderCache.ts";
import type { ScreenshotLoader } from "../stores/drawScreenshot.ts";

/**
 * Draws into the cache all that a plan will ask for, in its order, so that the drawing goes on while
 * the plan waits for the store. The first failure ends it: the plan meets that too, and tells it.
 */
export async function drawAhead(
  targets: readonly ASCUploadTarget[],
  data: ProjectData,
  resourceLoader: ScreenshotLoader,
  cache: StoreRenderCache,
  signal: AbortSignal,
): Promise<void> {
  const renders = targets.flatMap(({ rowId, localizations }) => {
    const row = ProjectData.row(data, rowId);
    return localizations.flatMap(({ localeCode, label: localeLabel }) =>
      (row?.templates ?? []).map((_, index) => ({ row: row!, localeCode, localeLabel, index })),
    );
  });
  await mapFew(renders, FILES_AT_ONCE, async (render) => {
    signal.throwIfAborted();
    await cache.entry({ data, resourceLoader, ...render });
  }).catch(() => {});
}
