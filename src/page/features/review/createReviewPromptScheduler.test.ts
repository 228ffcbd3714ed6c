import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { createReviewPromptScheduler } from "./createReviewPromptScheduler.ts";
import type { ReviewState } from "./ReviewPromptPolicy.ts";

let state: ReviewState;
let isClear: boolean;
let prompts: number;

beforeEach(() => {
  vi.useFakeTimers({ now: 0 });
  state = { successCount: 2, firstSuccessDate: -20 * 86_400 };
  isClear = true;
  prompts = 0;
});
afterEach(() => {
  vi.useRealTimers();
});

const scheduler = () =>
  createReviewPromptScheduler({
    version: "2",
    now: () => Date.now() / 1000,
    read: () => state,
    write: (next) => (state = next),
    isClearToAsk: () => isClear,
    present: () => (prompts += 1),
  });

test("the prompt comes once the window has rested, and once only", () => {
  const { recordSuccess, resume } = scheduler();
  recordSuccess();
  vi.advanceTimersByTime(2000);
  resume();
  vi.advanceTimersByTime(2499);
  expect(prompts).toBe(0);
  vi.advanceTimersByTime(1);
  expect(prompts).toBe(1);
  expect(state).toMatchObject({ successCount: 3, lastPromptedVersion: "2", lastPromptDate: 4.5 });
  recordSuccess();
  vi.advanceTimersByTime(10_000);
  expect(prompts).toBe(1);
});

test("a busy user is asked at the next change, but not ten minutes later", () => {
  const { recordSuccess, resume } = scheduler();
  isClear = false;
  recordSuccess();
  vi.advanceTimersByTime(60_000);
  isClear = true;
  vi.advanceTimersByTime(60_000);
  expect(prompts).toBe(0);
  vi.advanceTimersByTime(480_000);
  resume();
  vi.advanceTimersByTime(2500);
  resume();
  vi.advanceTimersByTime(2500);
  expect(prompts).toBe(0);
  recordSuccess();
  vi.advanceTimersByTime(2500);
  expect(prompts).toBe(1);
});
