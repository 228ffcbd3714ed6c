import { expect, test } from "vitest";
import { inEnglish } from "#test/inEnglish.ts";
import { ASCMetadataSaveSummary, ASCUploadSummary } from "./ASCUploadSummary.ts";

test.each([
  [1, 1, 1, "1 screenshot synced across 1 locale and 1 version."],
  [2, 1, 2, "2 screenshots synced across 1 locale and 2 versions."],
  [12, 3, 1, "12 screenshots synced across 3 locales and 1 version."],
])("%i screenshots, %i locales and %i versions", (screenshots, locales, versions, message) => {
  const summary = {
    totalScreenshots: screenshots,
    localizationCount: locales,
    versionCount: versions,
  };
  expect(inEnglish(ASCUploadSummary.message(summary))).toBe(message);
});

test("a save says what was written, if anything was", () => {
  const message = (fieldCount: number) =>
    ASCMetadataSaveSummary.message({ fieldCount, localeCount: 1, versionCount: 1 });
  expect(inEnglish(message(0))).toBe("No changes to save.");
  expect(inEnglish(message(3))).toBe("3 fields saved across 1 locale and 1 version.");
});
