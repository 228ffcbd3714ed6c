import type { ComposedWording } from "#domain/core/Wording.ts";
import type { ASCUploadIssue } from "./ASCUploadIssue.ts";
import { MAX_SET_SIZE } from "../ASCAppScreenshotSet.ts";

export const ASCUploadLimits = {
  MIN_SCREENSHOTS_PER_SET: 1,
  /** The store takes fewer, too. */
  RECOMMENDED_SCREENSHOTS_PER_SET: 3,
  MAX_SCREENSHOTS_PER_SET: MAX_SET_SIZE,
  tooManyScreenshotsIssue,
};

function tooManyScreenshotsIssue(count: number, scope: ComposedWording): ASCUploadIssue {
  return {
    severity: "error",
    scope,
    message: `App Store Connect allows at most ${MAX_SET_SIZE} screenshots per display type; this row has ${count}.`,
    hint: `Remove columns to bring the count to ${MAX_SET_SIZE} or fewer.`,
    demoDowngradable: true,
  };
}
