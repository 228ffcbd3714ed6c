/*
 * Makes the function with which a sync plan gets the screenshots of one row in one language. For
 * each template in turn it takes the drawn file from the cache, copies it into the plan's session,
 * checks the size and adds an entry with name and checksum. The first failure rejects the whole
 * call, so a caller gets the screenshots of all templates or none.
 */
import { ASCDisplayType } from "#domain/appStoreConnect/ASCDisplayType.ts";
import type { ASCLocalScreenshot } from "#domain/appStoreConnect/screenshotSync/ASCLocalScreenshot.ts";
import { ASCScreenshotSyncError } from "#domain/appStoreConnect/screenshotSync/ASCScreenshotSyncError.ts";
import type { RenderTarget } from "#domain/appStoreConnect/screenshotSync/buildScreenshotPlan.ts";
import { unlessAborted } from "#domain/core/unlessAborted.ts";
import { Wording, wording } from "#domain/core/Wording.ts";
import { ProjectData } from "#domain/document/ProjectData.ts";
import { ExportFileNaming } from "#domain/export/ExportFileNaming.ts";
import { nextTurn } from "#render/nextTurn.ts";
import type { StoreRenderCache } from "../stores/createStoreRenderCache.ts";
import type { ScreenshotLoader } from "../stores/drawScreenshot.ts";

/** Draws a plan's screenshots. The plan gets files of its own: the cache may drop its files earlier. */
export function appStoreScreenshotRenderer(
  data: ProjectData,
  resourceLoader: ScreenshotLoader,
  cache: StoreRenderCache,
): RenderTarget {
  return async (target, { localeCode, label }, sessionId, rendered, signal) => {
    const row = ProjectData.row(data, target.rowId);
    if (!row) throw ASCScreenshotSyncError.staleProject();
    // The check and the entries share these whole pixels: a width of 1289.6 counts as 1290.
    const width = Math.round(row.templateWidth);
    const height = Math.round(row.templateHeight);

    const screenshots: ASCLocalScreenshot[] = [];
    for (const index of row.templates.keys()) {
      signal?.throwIfAborted();
      const fileName = ExportFileNaming.screenshotFileName(row, localeCode, index);
      const render = { data, row, localeCode, localeLabel: label, index, resourceLoader };
      // A cancel ends only the wait: the cache isn't given the signal, so a drawing under way may
      // go on.
      const drawn = await unlessAborted(cache.entry(render), signal);
      const file = await cache.copy(sessionId, drawn);
      if (!ASCDisplayType.accepts(target.displayType, width, height)) {
        throw ASCScreenshotSyncError.invalidPlan(
          wording(
            "%@ has an unsupported screenshot size for %@.",
            target.rowLabel,
            Wording.of(ASCDisplayType.label(target.displayType)),
          ),
        );
      }
      screenshots.push({ id: file.id, index, fileName, file, checksum: file.md5, width, height });
      rendered();
      // Lets other work of the page run between two screenshots, such as a cancel, which the check
      // at the top of the loop then sees.
      await nextTurn();
    }
    return screenshots;
  };
}
