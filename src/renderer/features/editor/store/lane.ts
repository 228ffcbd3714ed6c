/** The order of edits: those that write or copy files run one after another, the others behind them. */

export type Lane = ReturnType<typeof createLane>;

export function createLane(commitTextEdit: () => void) {
  let end: Promise<void> = Promise.resolve();
  let fileEditsPending = 0;

  const append = (task: () => Promise<void> | void): Promise<void> => {
    end = end.then(task).catch((error: unknown) => console.error("Edit failed", error));
    return end;
  };

  /**
   * Runs an edit at once, or behind the file-backed ones that were asked for earlier. It reads the
   * selection and the document when it runs: a duplicate followed by a delete deletes the copies.
   */
  function ordered(edit: () => void): void {
    const run = () => {
      commitTextEdit();
      edit();
    };
    if (fileEditsPending === 0) run();
    else void append(run);
  }

  /** Queues a task that awaits files. The result ends with the task and never fails. */
  function withFiles(task: () => Promise<void>, commitsTextEdit = true): Promise<void> {
    fileEditsPending += 1;
    return append(async () => {
      try {
        if (commitsTextEdit) commitTextEdit();
        await task();
      } finally {
        fileEditsPending -= 1;
      }
    });
  }

  return { ordered, withFiles, settled: (): Promise<void> => end };
}
