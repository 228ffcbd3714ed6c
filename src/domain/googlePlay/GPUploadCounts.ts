import { counted } from "../core/counted.ts";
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
function text({ screenshots, languages }: GPUploadCounts): string {
  return `${counted(screenshots, "screenshot")} across ${counted(languages, "language")}`;
}

/** "2 rows · 12 screenshots · 4 languages" */
function listed({ rows, screenshots, languages }: GPUploadCounts): string {
  return [
    counted(rows, "row"),
    counted(screenshots, "screenshot"),
    counted(languages, "language"),
  ].join(" · ");
}
