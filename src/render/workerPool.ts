interface Job {
  readonly value: unknown;
  readonly transfer: Transferable[];
  readonly signal: AbortSignal | undefined;
  readonly resolve: (answer: unknown) => void;
  readonly reject: (error: Error) => void;
}

/** What a worker sends back: its answer, or what went wrong. */
export type WorkerReply = readonly [answer: unknown, failure?: string];

interface PoolTimes {
  /** After so long without a job, workers end, and what they hold in memory goes with them. */
  readonly restMs?: number;
  /** A job that takes longer fails, and its worker ends. */
  readonly limitMs?: number;
}

/**
 * Workers of one kind, each with one job at a time, in the order in which they were asked: what is
 * in view first is ready first. They start with the first jobs; one that can't start, or breaks
 * down, fails its job only.
 */
export function createWorkerPool(
  size: number,
  start: () => Worker,
  { restMs, limitMs }: PoolTimes = {},
) {
  const queue: Job[] = [];
  const idle: Worker[] = [];
  let started = 0;
  let rest: ReturnType<typeof setTimeout> | undefined;

  function next(worker: Worker): void {
    while (queue[0]?.signal?.aborted) queue.shift()?.reject(new Error("The job was given up"));
    const job = queue.shift();
    if (!job) {
      worker.onerror = null;
      idle.push(worker);
      clearTimeout(rest);
      if (restMs !== undefined) rest = setTimeout(() => idle.splice(0).forEach(end), restMs);
      return;
    }
    const fail = (message: string): void => {
      clearTimeout(limit);
      job.reject(new Error(message));
      end(worker);
      if (queue.length > 0) next(startOne());
    };
    const limit =
      limitMs === undefined ? undefined : setTimeout(fail, limitMs, "The job took too long");
    worker.onmessage = ({ data: [answer, failure] }: MessageEvent<WorkerReply>) => {
      clearTimeout(limit);
      if (failure === undefined) job.resolve(answer);
      else job.reject(new Error(failure));
      next(worker);
    };
    worker.onerror = ({ message }) => fail(message || "The worker couldn't start");
    try {
      worker.postMessage(job.value, job.transfer);
    } catch (error) {
      // What can't be handed over fails, and the worker goes on.
      clearTimeout(limit);
      job.reject(error as DOMException);
      next(worker);
    }
  }

  function startOne(): Worker {
    started += 1;
    return start();
  }

  function end(worker: Worker): void {
    started -= 1;
    worker.terminate();
  }

  /** @param signal lets go of the job unless it has begun */
  return function run(
    value: unknown,
    transfer: Transferable[] = [],
    signal?: AbortSignal,
  ): Promise<unknown> {
    return new Promise((resolve, reject) => {
      queue.push({ value, transfer, signal, resolve, reject });
      const free = idle.pop();
      if (free) {
        next(free);
      } else if (started < size) {
        next(startOne());
      }
    });
  };
}
