import { counted } from "../core/counted.ts";

/** What a screenshot sync did. */
export interface ASCUploadSummary {
  readonly totalScreenshots: number;
  readonly localizationCount: number;
  readonly versionCount: number;
}

/** What a save of listing texts did. */
export interface ASCMetadataSaveSummary {
  readonly fieldCount: number;
  readonly localeCount: number;
  readonly versionCount: number;
}

export const ASCUploadSummary = {
  message: (summary: ASCUploadSummary): string =>
    `${counted(summary.totalScreenshots, "screenshot")} synced ${across(summary.localizationCount, summary.versionCount)}`,
};

export const ASCMetadataSaveSummary = {
  message: (summary: ASCMetadataSaveSummary): string =>
    summary.fieldCount === 0
      ? "No changes to save."
      : `${counted(summary.fieldCount, "field")} saved ${across(summary.localeCount, summary.versionCount)}`,
};

function across(locales: number, versions: number): string {
  return `across ${counted(locales, "locale")} and ${counted(versions, "version")}.`;
}
