/*
 * Checks the limit on parallel store calls, the order of results and the stop after a failure.
 */
import { expect, test } from "vitest";
import { storeMap } from "./storeMap.ts";

/**
 * Waits by microtask turns instead of timers, so the order in which calls end is the same in each
 * run.
 */
const turns = async (count: number) => {
  for (let turn = 0; turn < count; turn += 1) await Promise.resolve();
};

test("calls run four at a time, and their results keep the items' order", async () => {
  let running = 0;
  let most = 0;
  const results = await storeMap([9, 1, 7, 3, 5, 2, 8], async (item) => {
    running += 1;
    most = Math.max(most, running);
    await turns(item);
    running -= 1;
    return item * 10;
  });
  expect(results).toEqual([90, 10, 70, 30, 50, 20, 80]);
  expect(most).toBe(4);
});

test("after a failure no further call begins, and those that run end first", async () => {
  const begun: number[] = [];
  const ended: number[] = [];
  const run = storeMap([1, 2, 3, 4, 5, 6, 7], async (item) => {
    begun.push(item);
    await turns(item);
    if (item === 1) throw new Error("refused");
    ended.push(item);
  });
  await expect(run).rejects.toThrow("refused");
  expect(ended).toEqual([2, 3, 4]);
  // Leaves time for a fifth call to begin, which would then show up in `begun`.
  await turns(50);
  expect(begun).toEqual([1, 2, 3, 4]);
});
