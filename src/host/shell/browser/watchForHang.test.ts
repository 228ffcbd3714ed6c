/*
 * Follows the count of missed checks on a held clock, with answers that the test gives by hand.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { watchForHang } from "./watchForHang.ts";

beforeEach(() => {
  vi.useFakeTimers();
  return () => vi.useRealTimers();
});

test("a page hangs when it answers nothing for half a minute, however slow it was before", async () => {
  const waiting: (() => void)[] = [];
  const hang = vi.fn();
  const stop = watchForHang(() => new Promise<void>((resolve) => waiting.push(resolve)), hang);
  await vi.advanceTimersByTimeAsync(29_000);
  waiting[0]?.();
  await vi.advanceTimersByTimeAsync(29_000);
  expect(hang).not.toHaveBeenCalled();
  // The answer at 29 s set the count to 0; the checks from 30 to 55 s bring it to 6, and the one
  // at 60 s reports.
  await vi.advanceTimersByTimeAsync(7000);
  expect(hang).toHaveBeenCalledOnce();
  stop();
  await vi.advanceTimersByTimeAsync(60_000);
  expect(hang).toHaveBeenCalledOnce();
});
