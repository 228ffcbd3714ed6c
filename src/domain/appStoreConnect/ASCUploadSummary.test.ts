/*
 * Checks the English sentences of both summaries, row by row, with the singular and plural forms
 * that their branches choose between. Each row gives the counts in the order of the test's title,
 * then the whole expected sentence.
 */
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

// Zero locales or zero versions occur here because a field may belong to only one of the two; zero
// fields must give a sentence of its own.
test.each([
  [0, 0, 0, "No changes to save."],
  [1, 1, 0, "1 field saved across 1 locale and 0 versions."],
  [1, 0, 1, "1 field saved across 0 locales and 1 version."],
  [1, 1, 1, "1 field saved across 1 locale and 1 version."],
  [3, 1, 1, "3 fields saved across 1 locale and 1 version."],
  [3, 3, 0, "3 fields saved across 3 locales and 0 versions."],
])("%i fields, %i locales and %i versions", (fieldCount, localeCount, versionCount, message) => {
  const summary = { fieldCount, localeCount, versionCount };
  expect(inEnglish(ASCMetadataSaveSummary.message(summary))).toBe(message);
});
