import { type Wording, wording } from "../core/Wording.ts";
import type { GPUploadTarget } from "./GPRowPlans.ts";

/** How much an upload sends. */
export interface GPUploadCounts {
  readonly rows: number;
  readonly screenshots: number;
  readonly languages: number;
}

export const GPUploadCounts = { of: countsOf, text, listed };

function countsOf(targets: readonly GPUploadTarget[]): GPUploadCounts {
  const languages = targets.flatMap((target) => target.languages);
  return {
    rows: targets.length,
    screenshots: targets.reduce(
      (sum, target) => sum + target.templateCount * target.languages.length,
      0,
    ),
    languages: new Set(languages.map(({ playCode }) => playCode)).size,
  };
}

/** "12 screenshots across 4 languages" */
function text({ screenshots, languages }: GPUploadCounts): Wording {
  if (screenshots === 1) return wording("1 screenshot across 1 language");
  return languages === 1
    ? wording("%lld screenshots across 1 language", screenshots)
    : wording("%lld screenshots across %lld languages", screenshots, languages);
}

/** "2 rows · 12 screenshots · 4 languages" */
function listed({ rows, screenshots, languages }: GPUploadCounts): Wording {
  if (screenshots === 1) return wording("1 row · 1 screenshot · 1 language");
  if (rows === 1) {
    return languages === 1
      ? wording("1 row · %lld screenshots · 1 language", screenshots)
      : wording("1 row · %lld screenshots · %lld languages", screenshots, languages);
  }
  return languages === 1
    ? wording("%lld rows · %lld screenshots · 1 language", rows, screenshots)
    : wording("%lld rows · %lld screenshots · %lld languages", rows, screenshots, languages);
}
