/*
 * Turns one screenshot of a row into a PNG for one locale. The row is first resolved for that
 * locale, then drawn with the given loader, and the encoded image is returned only if no picture
 * was reported missing. Otherwise the promise rejects with an error that names the row, the
 * locale's label and the missing pictures.
 */
import { ASCScreenshotSyncError } from "#domain/appStoreConnect/screenshotSync/ASCScreenshotSyncError.ts";
import type { LocaleState } from "#domain/document/LocaleState.ts";
import type { ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";
import { LocaleService } from "#domain/localization/LocaleService.ts";
import { StoreUploadChecks } from "#domain/store/StoreUploadChecks.ts";
import type { ProjectFonts } from "#render/fonts/ProjectFonts.ts";
import type { RenderResources } from "#render/RenderResources.ts";
import { screenshotFile } from "#render/screenshotFiles/screenshotFile.ts";
import type { EncodedImage } from "#shared/EncodedImage.ts";

/** What drawing a project for a store asks of its resource loader. */
export type ScreenshotLoader = RenderResources & Pick<ProjectFonts, "filesFor">;

interface Screenshot {
  readonly row: ScreenshotRow;
  readonly localeState: LocaleState;
  readonly localeCode: string;
  readonly localeLabel: string;
  readonly index: number;
}

/** A screenshot as a store receives it. One that lacks a picture is none. */
export async function drawScreenshot(
  { row, localeState, localeCode, localeLabel, index }: Screenshot,
  loader: ScreenshotLoader,
): Promise<EncodedImage> {
  const shown = LocaleService.resolveRow(row, localeCode, localeState);
  const { image, missing } = await screenshotFile({ row: shown, index, localeCode }, loader, "png");
  // The image exists even when pictures are missing, so this check must stay before the return, or
  // an incomplete screenshot would reach the caller.
  if (missing.length > 0) {
    const rowName = StoreUploadChecks.rowName(row.label);
    throw ASCScreenshotSyncError.unreadableImages(rowName, localeLabel, missing);
  }
  return image;
}
