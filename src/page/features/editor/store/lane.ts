/** The order of edits: those that write or copy files run one after another, the others behind them. */

export type Lane = ReturnType<typeof createLane>;

export function createLane(commitTextEdit: () => void) {
  let end: Promise<void> = Promise.resolve();
  /** What was asked for and has not ended. */
  let pending = 0;

  function append(task: () => Promise<void> | void): Promise<void> {
    pending += 1;
    end = end
      .then(task)
      .catch((error: unknown) => console.error("Edit failed", error))
      .then(() => {
        pending -= 1;
      });
    return end;
  }

  /**
   * Runs an edit at once, or behind what was asked for earlier and still waits for files. It reads
   * the selection and the document when it runs: a duplicate followed by a delete deletes the copies.
   */
  function ordered(edit: () => void, commitsTextEdit = true): void {
    const run = () => {
      if (commitsTextEdit) commitTextEdit();
      edit();
    };
    if (pending === 0) run();
    else void append(run);
  }

  /** Queues a task that awaits files. The result ends with the task and never fails. */
  function withFiles(task: () => Promise<void>, commitsTextEdit = true): Promise<void> {
    return append(() => {
      if (commitsTextEdit) commitTextEdit();
      return task();
    });
  }

  return {
    ordered,
    withFiles,
    settled: (): Promise<void> => end,
    isBusy: (): boolean => pending > 0,
  };
}
