interface Job {
  readonly value: unknown;
  readonly transfer: Transferable[];
  readonly resolve: (answer: unknown) => void;
  readonly reject: (error: Error) => void;
}

/** What a worker sends back: its answer, or what went wrong. */
export type WorkerReply = readonly [answer: unknown, failure?: string];

/**
 * Workers of one kind, each with one job at a time, in the order in which they were asked: what is
 * in view first is ready first. They start with the first jobs; one that can't start fails its job.
 */
export function createWorkerPool(size: number, start: () => Worker) {
  const queue: Job[] = [];
  const idle: Worker[] = [];
  let started = 0;

  function next(worker: Worker): void {
    const job = queue.shift();
    if (!job) {
      idle.push(worker);
      return;
    }
    const settle = (finish: () => void): void => {
      worker.onmessage = null;
      worker.onerror = null;
      finish();
      next(worker);
    };
    worker.onmessage = ({ data: [answer, failure] }: MessageEvent<WorkerReply>) => {
      settle(() => (failure === undefined ? job.resolve(answer) : job.reject(new Error(failure))));
    };
    worker.onerror = ({ message }) => {
      settle(() => job.reject(new Error(message)));
    };
    worker.postMessage(job.value, job.transfer);
  }

  return function run(value: unknown, transfer: Transferable[] = []): Promise<unknown> {
    return new Promise((resolve, reject) => {
      queue.push({ value, transfer, resolve, reject });
      const free = idle.pop();
      if (free) {
        next(free);
      } else if (started < size) {
        started += 1;
        next(start());
      }
    });
  };
}
