/** Values that are loaded once for each key, whoever asks. */
export interface LoadedOnce<Value> {
  /**
   * Starts the load, or joins the one that was started. One that found nothing isn't tried again;
   * one that was given up is.
   */
  load(key: string): Promise<void>;
  /** Keeps a value that is there already, as if it had been loaded. */
  put(key: string, value: Value): void;
  /** The loaded value. */
  get(key: string): Value | undefined;
  /** Lets the next load of the key start anew. */
  forget(key: string): void;
  forgetAll(): void;
}

/**
 * @param loadValue finds nothing, or fails when the load is given up
 * @param drop gets each value that was forgotten, also one whose load ends only then
 */
export function once<Value>(
  loadValue: (key: string) => Promise<Value | undefined>,
  drop?: (value: Value) => void,
): LoadedOnce<Value> {
  const jobs = new Map<string, Promise<void>>();
  const loaded = new Map<string, Value>();

  function forget(key: string): void {
    const value = loaded.get(key);
    jobs.delete(key);
    loaded.delete(key);
    if (value !== undefined) drop?.(value);
  }

  return {
    load(key) {
      const running = jobs.get(key);
      if (running) return running;
      const job = loadValue(key).then(
        (value) => {
          if (value === undefined) return;
          if (jobs.get(key) === job) loaded.set(key, value);
          else drop?.(value);
        },
        () => {
          if (jobs.get(key) === job) jobs.delete(key);
        },
      );
      jobs.set(key, job);
      return job;
    },
    put(key, value) {
      forget(key);
      jobs.set(key, Promise.resolve());
      loaded.set(key, value);
    },
    get: (key) => loaded.get(key),
    forget,
    forgetAll: () => [...jobs.keys()].forEach(forget),
  };
}
