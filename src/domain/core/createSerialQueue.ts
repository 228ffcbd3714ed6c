export type SerialQueue = <T>(step: () => Promise<T>) => Promise<T>;

/** Runs steps one after another in the order asked; a failed step holds up none behind it. */
export function createSerialQueue(): SerialQueue {
  let last: Promise<unknown> = Promise.resolve();
  return (step) => {
    const result = last.then(step);
    last = result.catch(() => undefined);
    return result;
  };
}
