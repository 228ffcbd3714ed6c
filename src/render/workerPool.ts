interface Waiting {
  readonly resolve: (answer: unknown) => void;
  readonly reject: (error: Error) => void;
}

/** What a worker sends back: the job's number, then its answer or what went wrong. */
type Reply = readonly [number: number, answer: unknown, failure?: string];

/**
 * Workers of one kind that answer jobs, each beginning with the job's number. They start with the
 * first job; when they can't, all jobs fail.
 */
export function createWorkerPool(size: number, start: () => Worker) {
  const waiting = new Map<number, Waiting>();
  let workers: readonly Worker[] | undefined;
  let lastNumber = 0;

  function started(): Worker {
    const worker = start();
    worker.addEventListener("message", ({ data }: MessageEvent<Reply>) => {
      const [number, answer, failure] = data;
      if (failure === undefined) waiting.get(number)?.resolve(answer);
      else waiting.get(number)?.reject(new Error(failure));
      waiting.delete(number);
    });
    worker.addEventListener("error", ({ message }) => {
      for (const { reject } of waiting.values()) reject(new Error(message));
      waiting.clear();
    });
    return worker;
  }

  return function run(job: unknown, transfer: Transferable[] = []): Promise<unknown> {
    workers ??= Array.from({ length: size }, started);
    const number = ++lastNumber;
    return new Promise((resolve, reject) => {
      waiting.set(number, { resolve, reject });
      workers?.[number % size]?.postMessage([number, job], transfer);
    });
  };
}
