/*
 * Checks how the outcome of a sync is judged, without a store or an apply. Set results are built
 * through the real factory from a few overridden fields, wrapped in a sync result and put to its
 * questions about success and unfinished screenshots. The last two tests cover the sync errors:
 * which of them end a plan, and how unreadable images are worded.
 */
import { describe, expect, test } from "vitest";
import { Wording } from "#domain/core/Wording.ts";
import { ASCScreenshotSetSyncResult } from "./ASCScreenshotSetSyncResult.ts";
import { ASCScreenshotSyncError } from "./ASCScreenshotSyncError.ts";
import { ASCScreenshotSyncResult } from "./ASCScreenshotSyncResult.ts";

const counts = { uploaded: 0, removed: 0, moved: 0, preserved: 0 };
/**
 * Starts from a verified set without an error, so a test names only what departs from success.
 */
const set = (fields: Partial<Parameters<typeof ASCScreenshotSetSyncResult.make>[0]>) =>
  ASCScreenshotSetSyncResult.make({ id: "set", ...counts, verified: true, ...fields });
const result = (...sets: ASCScreenshotSetSyncResult[]) => ({ planId: "", sets, didMutate: true });

describe("a set's state", () => {
  test.each([
    [{}, "succeeded", true],
    [{ verified: false }, "failed", false],
    [{ error: Wording.of("Refused") }, "failed", false],
    [
      { verified: false, error: Wording.of("Later"), state: "not_attempted" as const },
      "not_attempted",
      false,
    ],
  ])("of %j is %s", (fields, state, succeeded) => {
    // The third row stays verified and fails by its error alone. The fourth shows that a given
    // state wins over the derived "failed".
    expect(set(fields).state).toBe(state);
    expect(ASCScreenshotSyncResult.succeeded(result(set(fields)))).toBe(succeeded);
  });

  test("counts as succeeded when it was applied before", () => {
    const applied = ASCScreenshotSetSyncResult.alreadyApplied(set({}));
    expect(applied.state).toBe("already_applied");
    expect(ASCScreenshotSyncResult.succeeded(result(applied))).toBe(true);
    // A sync without sets succeeds, since there is none that failed.
    expect(ASCScreenshotSyncResult.succeeded(result())).toBe(true);
  });
});

test("screenshots that the store still works on are told", () => {
  const deliveries = ["COMPLETE", "complete", "PROCESSING"].map((state, index) => ({
    screenshotId: `${index}`,
    state,
    messages: [],
  }));
  const processed = set({ deliveries });
  expect({ ...processed.assetDeliveryStates }).toEqual({ COMPLETE: 1, complete: 1, PROCESSING: 1 });
  // Completeness ignores case, so "complete" isn't listed as unfinished.
  expect(processed.nonCompleteAssets).toEqual([deliveries[2]]);

  const both = result(processed, { ...processed, id: "other" });
  expect(ASCScreenshotSyncResult.processingScreenshotCount(both)).toBe(2);
  // Each of the two sets has one unfinished screenshot: 2 in all, 1 when only "other" is asked
  // for.
  expect(ASCScreenshotSyncResult.processingScreenshotCount(both, new Set(["other"]))).toBe(1);
});

test("only a sync that is already running leaves the reviewed plan valid", () => {
  const errors = [
    ASCScreenshotSyncError.staleRemote(Wording.name("Set")),
    ASCScreenshotSyncError.applyInProgress(),
    new Error("Offline"),
  ];
  // "Offline" gives false as well, because it isn't a sync error.
  expect(errors.map(ASCScreenshotSyncError.invalidatesPlan)).toEqual([true, false, false]);
});

test("pictures that can't be read are counted", () => {
  const { message, uploadFailure } = ASCScreenshotSyncError.unreadableImages("Hero", "de-DE", [
    "a.png",
    "b.png",
  ]);
  expect(message).toBe(
    "Hero · de-DE uses 2 image files that could not be read, so the screenshots would upload with missing content. Re-add the affected images, then try again.",
  );
  expect(uploadFailure).toEqual({ kind: "unreadable_images" });
});
