import { expect, test } from "vitest";
import { ReviewPromptPolicy, type ReviewState } from "./ReviewPromptPolicy.ts";

const DAY = 86_400;
/** Three successes, the first on day 0, and a prompt of version 1 on day 20. */
const ONCE_ASKED: ReviewState = {
  successCount: 3,
  firstSuccessDate: 0,
  lastPromptDate: 20 * DAY,
  lastPromptedVersion: "1",
};
const NEVER_ASKED: ReviewState = { successCount: 3, firstSuccessDate: 0 };

test.each([
  ["14 days after the first success", NEVER_ASKED, "1", 14, true],
  ["sooner", NEVER_ASKED, "1", 13.9, false],
  ["after two successes", { ...NEVER_ASKED, successCount: 2 }, "1", 14, false],
  ["without a version", NEVER_ASKED, "", 14, false],
  ["in the same version again", ONCE_ASKED, "1", 500, false],
  ["in the next one, 120 days later", ONCE_ASKED, "2", 140, true],
  ["in the next one, sooner", ONCE_ASKED, "2", 139, false],
])("a prompt %s", (_, state, version, day, isDue) => {
  expect(ReviewPromptPolicy.isPromptDue(state, version, day * DAY)).toBe(isDue);
});
