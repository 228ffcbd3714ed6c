/*
 * Checks the diff between a project's screenshots and those of a store set: the status of each
 * item, the steps an apply takes, the views before and after, the limit of ten and the
 * fingerprint. The cases are written as letter strings, where a letter's position is the
 * screenshot's place in the set.
 */
import { describe, expect, test } from "vitest";
import { inEnglish } from "#test/inEnglish.ts";
import { localScreenshots, remoteScreenshots, uploadTarget } from "#test/stores/screenshotSets.ts";
import { ASCScreenshotSetDiff } from "./ASCScreenshotSetDiff.ts";
import type { ASCSyncStrategy } from "./ASCScreenshotSetDiff.ts";

const target = uploadTarget();
const [localization] = target.localizations;

/** Each letter stands for a screenshot, equal letters for equal bytes. */
function diff(local: string, remote: string, strategy?: ASCSyncStrategy): ASCScreenshotSetDiff {
  return ASCScreenshotSetDiff.make({
    target,
    localization: localization!,
    local: localScreenshots(local),
    remote: remoteScreenshots(remote),
    strategy,
  });
}

describe("local screenshots against those of the store", () => {
  // In these rows an unchanged set takes 1 step, and a changed one its uploads plus removals plus
  // 2. Moves add nothing singly: "BAA" against "AAB" moves three screenshots, yet takes 2 steps.
  test.each([
    ["AB", "AB", "unchanged unchanged", 1],
    ["AB", "XAB", "moved moved removed", 3],
    ["BA", "AB", "moved moved", 2],
    ["AB", "", "new new", 4],
    ["AAA", "AA", "unchanged unchanged new", 3],
    ["BAA", "AAB", "moved moved moved", 2],
    ["AB", "ABXY", "unchanged unchanged removed removed", 4],
  ])("%s against %j is %s in %i steps", (local, remote, statuses, steps) => {
    const set = diff(local, remote);
    expect(set.items.map(({ status }) => status).join(" ")).toBe(statuses);
    expect(ASCScreenshotSetDiff.applyStepCount([set])).toBe(steps);
  });

  test("identical ones are matched in the store's order, each once", () => {
    const matches = diff("AAA", "AA").items.map((item) => "remoteId" in item && item.remoteId);
    // The third "A" finds no remote partner left, so its item has no remoteId.
    expect(matches).toEqual(["remote-0", "remote-1", false]);
  });

  test("everything is replaced when that is asked for", () => {
    const statuses = diff("AB", "AB", "replaceAll").items.map(({ status }) => status);
    // Equal bytes are not matched here: both local ones are new and both remote ones are removed.
    expect(statuses).toEqual(["new", "new", "removed", "removed"]);
  });
});

test("the set is shown as it is and as it will be", () => {
  const set = diff("CAB", "BXA");
  const ids = (items: readonly { readonly id: string }[]) => items.map(({ id }) => id);
  // The store's order B, X, A. Matched screenshots appear under their local id, X under its remote
  // one, and C is absent as it isn't uploaded yet.
  expect(ids(ASCScreenshotSetDiff.currentAssets(set))).toEqual([
    "local-2-B",
    "remote-remote-1",
    "local-1-A",
  ]);
  expect(ids(ASCScreenshotSetDiff.proposedAssets(set))).toEqual([
    "local-0-C",
    "local-1-A",
    "local-2-B",
  ]);
});

// Ten is the limit. Three uploads onto ten need three places freed first; two onto eight just fit;
// ten identical ones upload nothing.
test.each([
  ["ABC", "DEFGHIJKLM", 3],
  ["AB", "DEFGHIJK", 0],
  ["ABCDEFGHIJ", "ABCDEFGHIJ", 0],
])("%s onto %s deletes %i before it uploads", (local, remote, count) => {
  expect(ASCScreenshotSetDiff.capacityFirstDeletionCount(diff(local, remote))).toBe(count);
});

test("a set of more than ten can't be applied", () => {
  const set = diff("ABCDEFGHIJK", "");
  expect(inEnglish(set.issues)).toEqual([
    "Apple allows at most 10 screenshots in a display-type set; this proposal has 11.",
  ]);
  expect(set.canApply).toBe(false);
  // The items beyond the limit are kept, not cut off.
  expect(set.items).toHaveLength(11);
});

test("the fingerprint tells every change of the set", () => {
  const fingerprints = ["AB", "BA", "A", "AC", "ABC"].map((remote) => {
    return ASCScreenshotSetDiff.remoteFingerprint(remoteScreenshots(remote));
  });
  // A swap, a removal, a replacement and an addition each differ from "AB" and from one another.
  expect(new Set(fingerprints).size).toBe(5);
});
