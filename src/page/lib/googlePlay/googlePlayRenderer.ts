/*
 * Builds the function that turns a row, a language and a template index into a named picture. The
 * drawing goes through a cache or is done anew, and both ways share one signature, so the file
 * name is made in a single place. The project and the suffix come as functions and are asked at
 * each call, so two screenshots of one upload can see different states.
 */
import { ProjectData } from "#domain/document/ProjectData.ts";
import type { ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";
import { ExportFileNaming } from "#domain/export/ExportFileNaming.ts";
import type { GPUploadLanguage } from "#domain/googlePlay/GPRowPlans.ts";
import { LocaleService } from "#domain/localization/LocaleService.ts";
import type { StagedScreenshotFile } from "#domain/store/StagedScreenshotFile.ts";
import { forDocument } from "#render/screenshotFiles/forDocument.ts";
import { screenshotFile } from "#render/screenshotFiles/screenshotFile.ts";
import type { EncodedImage } from "#shared/EncodedImage.ts";
import type { StoreRenderCache } from "../stores/createStoreRenderCache.ts";
import type { ScreenshotLoader } from "../stores/drawScreenshot.ts";

export interface GPRenderedScreenshot {
  /**
   * Counts from 0, while the labels of an upload show it plus one.
   */
  readonly templateIndex: number;
  readonly fileName: string;
  readonly image: StagedScreenshotFile | EncodedImage;
}

/** Draws one screenshot of a row. */
export type GPRender = (
  row: ScreenshotRow,
  language: GPUploadLanguage,
  templateIndex: number,
) => Promise<{
  readonly screenshot: GPRenderedScreenshot;
  /** The pictures that couldn't be read. */
  readonly missing: readonly string[];
}>;

/**
 * Draws the project as `document` answers each time, and names the files with the user's suffix of
 * that moment. A cache draws nothing twice, and fails by itself where a picture can't be read.
 */
export function googlePlayRenderer(
  document: () => ProjectData,
  loader: ScreenshotLoader,
  suffix: () => string,
  cache?: StoreRenderCache,
): GPRender {
  const draw = cache ? fromCache(cache, document, loader) : anew(document, loader);
  return async (row, language, templateIndex) => {
    const { projectCode } = language;
    // Named before the drawing is awaited, so a suffix changed during the drawing doesn't reach
    // this file.
    const fileName = ExportFileNaming.screenshotFileName(row, projectCode, templateIndex, suffix());
    const { image, missing } = await draw(row, language, templateIndex);
    return { screenshot: { templateIndex, fileName, image }, missing };
  };
}

type Draw = (...screenshot: Parameters<GPRender>) => Promise<{
  readonly image: GPRenderedScreenshot["image"];
  readonly missing: readonly string[];
}>;

function fromCache(
  cache: StoreRenderCache,
  document: () => ProjectData,
  resourceLoader: ScreenshotLoader,
): Draw {
  // `missing` can stay empty here, because an unreadable picture rejects the call instead of being
  // listed.
  return async (row, { projectCode: localeCode, label: localeLabel }, index) => ({
    image: await cache.entry({
      data: document(),
      row,
      localeCode,
      localeLabel,
      index,
      resourceLoader,
    }),
    missing: [],
  });
}

function anew(document: () => ProjectData, loader: ScreenshotLoader): Draw {
  return async (row, { projectCode: localeCode }, index) => {
    // Asked once per screenshot, so that the locale state and the drawing below rest on the same
    // project.
    const data = document();
    const state = ProjectData.resolvedLocaleState(data);
    // The row is resolved for the language first; `screenshotFile` gets the resolved row, not the
    // one passed in.
    const shown = LocaleService.resolveRow(row, localeCode, state);
    const input = { row: shown, index, localeCode };
    return await screenshotFile(input, forDocument(loader, data), "png");
  };
}
