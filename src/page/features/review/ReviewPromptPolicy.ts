/** When to ask for a rating: after some successes, at most once a version, and seldom. */

/** What is counted from run to run. Times are seconds since 2001. */
export interface ReviewState {
  readonly successCount: number;
  readonly firstSuccessDate?: number | undefined;
  readonly lastPromptDate?: number | undefined;
  readonly lastPromptedVersion?: string | undefined;
}

const DAY = 86_400;
const minSuccessCount = 3;
const minTimeSinceFirstSuccess = 14 * DAY;
const minTimeBetweenPrompts = 120 * DAY;

export const ReviewPromptPolicy = { recordSuccess, isPromptDue, markPrompted };

function recordSuccess(state: ReviewState, now: number): ReviewState {
  const { successCount, firstSuccessDate = now } = state;
  return { ...state, successCount: successCount + 1, firstSuccessDate };
}

function isPromptDue(state: ReviewState, version: string, now: number): boolean {
  const { successCount, firstSuccessDate, lastPromptDate, lastPromptedVersion } = state;
  return (
    version !== "" &&
    version !== lastPromptedVersion &&
    successCount >= minSuccessCount &&
    firstSuccessDate !== undefined &&
    now - firstSuccessDate >= minTimeSinceFirstSuccess &&
    (lastPromptDate === undefined || now - lastPromptDate >= minTimeBetweenPrompts)
  );
}

function markPrompted(state: ReviewState, version: string, now: number): ReviewState {
  return { ...state, lastPromptedVersion: version, lastPromptDate: now };
}
