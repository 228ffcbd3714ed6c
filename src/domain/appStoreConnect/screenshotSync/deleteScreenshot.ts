import type { ASCScreenshotApi } from "./ASCScreenshotApi.ts";
import { httpStatus } from "./storeErrors.ts";

/**
 * A deletion whose answer got lost is sent again, and then finds nothing: the screenshot is gone all
 * the same.
 */
export async function deleteScreenshot(
  api: Pick<ASCScreenshotApi, "deleteScreenshot">,
  screenshotId: string,
): Promise<void> {
  try {
    await api.deleteScreenshot(screenshotId);
  } catch (error) {
    if (httpStatus(error) !== 404) throw error;
  }
}
