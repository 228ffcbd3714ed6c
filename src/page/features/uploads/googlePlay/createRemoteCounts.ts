import type { GPRowPlan } from "#domain/googlePlay/GPRowPlans.ts";
import type { GPScreenshotCounts } from "#domain/googlePlay/GPScreenshotCounts.ts";

type ReadCounts = (
  packageName: string,
  languages: readonly string[],
) => Promise<GPScreenshotCounts>;

/**
 * Keeps the listing's counts in step with the plan: each package and set of languages is read once, and
 * again only where a language had no store listing.
 */
export function createRemoteCounts(read: ReadCounts, show: (counts: GPScreenshotCounts) => void) {
  /** What was read last, or is being read. */
  let current: string | undefined;
  let generation = 0;
  /** The user may add a missing listing at any time. */
  let lacksListings = false;

  /** An answer that is still to come is dropped, and the next reload asks again. */
  function cancel(): void {
    generation += 1;
    current = undefined;
  }

  async function reload(packageName: string, plans: readonly GPRowPlan[]): Promise<void> {
    const codes = plans
      .flatMap(({ localeTargets }) => localeTargets)
      .flatMap(({ playLanguageCode }) => playLanguageCode ?? []);
    const languages = [...new Set(codes)].toSorted();
    const key = [packageName, ...languages].join("|");
    if (key === current && !lacksListings) return;
    if (key !== current) show({});
    cancel();
    lacksListings = false;
    if (languages.length === 0) return;

    current = key;
    const started = generation;
    try {
      const counts = await read(packageName, languages);
      if (started !== generation) return;
      show(counts);
      lacksListings = Object.values(counts).includes(null);
    } catch {
      // The plan is complete without them.
      if (started === generation) current = undefined;
    }
  }

  return { reload, cancel };
}
