import type { LoadedOnce } from "./once.ts";

/**
 * Lets go of what was loaded long ago: a large project shows hundreds of captures in each of its
 * languages. What a load asked for stays until so many others, each for something else, have ended
 * after it.
 */
export function keepRecent(values: LoadedOnce<unknown>, keptLoads: number) {
  /** The ended loads by what they asked for, the latest last. */
  const ended = new Map<string, ReadonlySet<string>>();
  /** How many loads, running or ended, a value is kept for. */
  const uses = new Map<string, number>();

  function keep(keys: ReadonlySet<string>): void {
    for (const key of keys) uses.set(key, (uses.get(key) ?? 0) + 1);
  }

  function release(keys: ReadonlySet<string>): void {
    for (const key of keys) {
      const left = (uses.get(key) ?? 0) - 1;
      uses.set(key, left);
      if (left > 0) continue;
      uses.delete(key);
      // What wasn't found takes no memory, and isn't looked for again.
      if (values.get(key) !== undefined) values.forget(key);
    }
  }

  return async function hold(keys: ReadonlySet<string>, load: () => Promise<void>): Promise<void> {
    // Fonts are loaded alone by the dozen.
    if (keys.size === 0) return await load();
    keep(keys);
    try {
      await load();
    } finally {
      const name = [...keys].join("\n");
      const same = ended.get(name);
      ended.delete(name);
      ended.set(name, keys);
      if (same) release(same);
      const [oldest] = ended;
      if (oldest && ended.size > keptLoads) {
        ended.delete(oldest[0]);
        release(oldest[1]);
      }
    }
  };
}
