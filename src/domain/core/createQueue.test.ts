/*
 * Holds five steps open in a queue with two places and ends them by hand, so that each ending
 * shows which step begins next.
 */
import { expect, test } from "vitest";
import { createQueue } from "./createQueue.ts";

test("so many steps run at once, in the order asked, also beside one that fails", async () => {
  const inTurn = createQueue(2);
  const begun: number[] = [];
  const ends: (() => void)[] = [];
  const steps = [0, 1, 2, 3, 4].map((index) =>
    inTurn(async () => {
      begun.push(index);
      // The step hangs until the test calls the function kept under its index.
      await new Promise<void>((end) => (ends[index] = end));
      if (index === 1) throw new Error("Broken");
    }).catch(({ message }: Error) => message),
  );
  const begunAfter = async (index?: number) => {
    if (index !== undefined) ends[index]!();
    // A timer fires after the pending promise callbacks, so a freed place is taken before the list
    // is copied.
    await new Promise((resolve) => setTimeout(resolve));
    return [...begun];
  };
  expect(await begunAfter()).toEqual([0, 1]);
  expect(await begunAfter(1)).toEqual([0, 1, 2]);
  expect(await begunAfter(0)).toEqual([0, 1, 2, 3]);
  expect(await begunAfter(2)).toEqual([0, 1, 2, 3, 4]);
  ends[3]!();
  ends[4]!();
  expect(await Promise.all(steps)).toEqual([undefined, "Broken", undefined, undefined, undefined]);
});
