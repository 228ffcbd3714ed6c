import { createSerialQueue } from "#domain/core/createSerialQueue.ts";

export type FileQueue = ReturnType<typeof createFileQueue>;

/**
 * The work on the project's files, in the order asked: what is copied mustn't have been cleaned away.
 * Edits of the document don't wait for it.
 */
export function createFileQueue() {
  const runInTurn = createSerialQueue();
  let last: Promise<void> = Promise.resolve();
  /** What was asked for and has not ended. */
  let pending = 0;

  return {
    /** The result ends with the task and never fails. */
    add(task: () => Promise<void> | void): Promise<void> {
      pending += 1;
      last = runInTurn(async () => {
        try {
          await task();
        } catch (error) {
          console.error("Edit failed", error);
        } finally {
          pending -= 1;
        }
      });
      return last;
    },
    settled: (): Promise<void> => last,
    isBusy: (): boolean => pending > 0,
  };
}
