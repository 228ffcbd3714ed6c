import type { LoadedOnce } from "./once.ts";

/** A screenshot is drawn as soon as its load has ended, while those of a few others begin. */
const KEPT_LOADS = 12;

/**
 * Lets go of what was loaded long ago: a whole capture takes 14 MB, and a large export shows
 * hundreds. What a load asked for stays until so many others have ended after it.
 */
export function keepRecent(values: LoadedOnce<unknown>) {
  const running = new Set<ReadonlySet<string>>();
  const ended: ReadonlySet<string>[] = [];

  return async function hold(keys: ReadonlySet<string>, load: () => Promise<void>): Promise<void> {
    // Fonts are loaded alone by the dozen.
    if (keys.size === 0) return await load();
    running.add(keys);
    try {
      await load();
    } finally {
      running.delete(keys);
      ended.push(keys);
      if (ended.length > KEPT_LOADS) ended.shift();
    }
    const kept = new Set([...running, ...ended].flatMap((group) => [...group]));
    for (const key of values.keys()) if (!kept.has(key)) values.forget(key);
  };
}
