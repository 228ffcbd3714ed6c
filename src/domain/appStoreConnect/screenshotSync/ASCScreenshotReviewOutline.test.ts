/*
 * Checks how the review outline groups set diffs by version and row and adds up their counts. Each
 * set is made by the real diff from letter strings, so the counts follow from the letters.
 */
import { expect, test } from "vitest";
import { localScreenshots, remoteScreenshots, uploadTarget } from "#test/stores/screenshotSets.ts";
import type { ASCUploadTarget } from "../ASCUploadTarget.ts";
import { ASCScreenshotReviewOutline } from "./ASCScreenshotReviewOutline.ts";
import { ASCScreenshotSetDiff } from "./ASCScreenshotSetDiff.ts";

function set(fields: Partial<ASCUploadTarget>, local: string, remote: string) {
  const target = uploadTarget(fields);
  return ASCScreenshotSetDiff.make({
    target,
    localization: target.localizations[0]!,
    local: localScreenshots(local),
    remote: remoteScreenshots(remote),
  });
}

test("sets are listed by version and row in the plan's order, and counted", () => {
  const outline = ASCScreenshotReviewOutline.make([
    set({ versionId: "mac", rowId: "desk" }, "AB", "AB"),
    set({ versionId: "ios", rowId: "phones" }, "AB", "XA"),
    set({ versionId: "mac", rowId: "wall" }, "ABCDEFGHIJK", ""),
    set({ versionId: "ios", rowId: "phones" }, "A", ""),
  ]);
  // "mac" comes first because its first set does, although an "ios" set stands between its two
  // rows.
  expect(outline.versions.map(({ id, devices }) => [id, devices.map((each) => each.id)])).toEqual([
    ["mac", ["mac|desk", "mac|wall"]],
    ["ios", ["ios|phones"]],
  ]);
  // Only the first set is unchanged; the third is blocked by its 11 screenshots.
  expect(outline).toMatchObject({ changedCount: 3, unchangedCount: 1, blockedCount: 1 });
  // "AB" against "XA" uploads B, removes X and moves A; "A" against nothing uploads one more.
  expect(outline.versions[1]!.devices[0]).toMatchObject({
    changedCount: 2,
    uploadCount: 2,
    removalCount: 1,
    moveCount: 1,
    displayTypeRawValue: "APP_IPHONE_67",
  });
});
