/*
 * Gathers the limits on screenshots per set and builds the error for a row above the maximum. The
 * limit and the error's text both take MAX_SET_SIZE, so they can't disagree.
 */
import { type Wording, wording } from "#domain/core/Wording.ts";
import type { ASCUploadIssue } from "./ASCUploadIssue.ts";
import { MAX_SET_SIZE } from "../records/ASCAppScreenshotSet.ts";

export const ASCUploadLimits = {
  MIN_SCREENSHOTS_PER_SET: 1,
  /** The store takes fewer, too. */
  RECOMMENDED_SCREENSHOTS_PER_SET: 3,
  MAX_SCREENSHOTS_PER_SET: MAX_SET_SIZE,
  tooManyScreenshotsIssue,
};

/**
 * Compares nothing itself: the caller has to know that count is above the maximum.
 */
function tooManyScreenshotsIssue(count: number, scope: Wording): ASCUploadIssue {
  return {
    severity: "error",
    scope,
    message: wording(
      "App Store Connect allows at most %lld screenshots per display type; this row has %lld.",
      MAX_SET_SIZE,
      count,
    ),
    hint: wording("Remove columns to bring the count to %lld or fewer.", MAX_SET_SIZE),
    demoDowngradable: true,
  };
}
