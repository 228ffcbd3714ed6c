/** Values that are loaded once for each key, whoever asks. */
export interface LoadedOnce<Value> {
  /**
   * Starts the load, or joins the one that was started. One that found nothing isn't tried again;
   * one that was given up is.
   */
  load(key: string): Promise<void>;
  /** The loaded value. */
  get(key: string): Value | undefined;
  /** Lets the next load of the key start anew. */
  forget(key: string): void;
}

/** @param loadValue finds nothing, or fails when the load is given up */
export function once<Value>(
  loadValue: (key: string) => Promise<Value | undefined>,
): LoadedOnce<Value> {
  const jobs = new Map<string, Promise<void>>();
  const loaded = new Map<string, Value>();
  return {
    load(key) {
      const running = jobs.get(key);
      if (running) return running;
      const job = loadValue(key).then(
        (value) => {
          if (value !== undefined && jobs.get(key) === job) loaded.set(key, value);
        },
        () => {
          if (jobs.get(key) === job) jobs.delete(key);
        },
      );
      jobs.set(key, job);
      return job;
    },
    get: (key) => loaded.get(key),
    forget(key) {
      jobs.delete(key);
      loaded.delete(key);
    },
  };
}
