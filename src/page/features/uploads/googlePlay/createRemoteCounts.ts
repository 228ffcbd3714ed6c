import type { GPRowPlan } from "#domain/googlePlay/GPRowPlans.ts";
import type { GPScreenshotCounts } from "#domain/googlePlay/GPScreenshotCounts.ts";

type ReadCounts = (
  packageName: string,
  languages: readonly string[],
) => Promise<GPScreenshotCounts>;

/** Keeps the listing's counts in step with the plan: each package and set of languages is read once. */
export function createRemoteCounts(read: ReadCounts, show: (counts: GPScreenshotCounts) => void) {
  /** What was read last, or is being read. */
  let current: string | undefined;
  let generation = 0;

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
    if (key === current) return;
    cancel();
    show({});
    if (languages.length === 0) return;

    current = key;
    const started = generation;
    try {
      const counts = await read(packageName, languages);
      if (started === generation) show(counts);
    } catch {
      // The plan is complete without them.
      if (started === generation) current = undefined;
    }
  }

  return { reload, cancel };
}
