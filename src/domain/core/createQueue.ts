import type { SerialQueue } from "./createSerialQueue.ts";

/** Runs steps in the order asked, so many at once; a failed step holds up none behind it. */
export function createQueue(atOnce: number): SerialQueue {
  const waiting: (() => void)[] = [];
  let running = 0;
  return async (step) => {
    if (running === atOnce) await new Promise<void>((begin) => waiting.push(begin));
    else running += 1;
    try {
      return await step();
    } finally {
      // Whoever begins takes over the place of the one that ended.
      const next = waiting.shift();
      if (next) next();
      else running -= 1;
    }
  };
}
