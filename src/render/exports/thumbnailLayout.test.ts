/*
 * Checks the size that a row's picture gets, or that it gets none.
 */
import { expect, test } from "vitest";
import { makeRow } from "#test/documents.ts";
import { thumbnailLayout } from "./thumbnailLayout.ts";

// For 300 screenshots, 8192 / 30,000 makes each 27.3 pixels wide, floored to 27, and 300 × 27 is
// 8100. For 10,000, each would need at least one pixel, which exceeds 8192.
test.each([
  ["one tall screenshot covers the card", 1, 1290, 2796, [900, 1950]],
  ["a long row is as high as the card", 10, 1290, 2796, [3110, 675]],
  ["the longest side is capped", 300, 100, 100, [8100, 27]],
  ["a row of slivers has no picture", 10_000, 100, 100, undefined],
  ["small screenshots are never enlarged", 1, 50, 40, [50, 40]],
  ["an empty row has no picture", 0, 100, 100, undefined],
])("%s", (_, templateCount, templateWidth, templateHeight, size) => {
  const layout = thumbnailLayout(makeRow({ templateCount, templateWidth, templateHeight }));
  expect(layout && [layout.width, layout.height]).toEqual(size);
});
